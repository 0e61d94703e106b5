import type { ChatResumeModel } from "@/model/chat/chat_session_model";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { VelmoraImage } from "./velmora_image";

/** A resume as a file: its kind, name, size and date. With `onTap` the name takes the taps on the card around it. */
export const ResumeFile = ({ file, onTap }: { file: ChatResumeModel; onTap?: () => void }) => (
  <>
    <VelmoraImage
      source={`assets/chat/chat_resume_${/pdf/i.test(file.url ?? "") ? "pdf" : "doc"}.svg`}
      width={34}
      height={40}
    />
    <span className="min-w-0 flex-1">
      {onTap ? (
        <button
          type="button"
          className="block w-full truncate text-left text-14 font-medium presses-card before:rounded-8"
          onClick={() => onTap()}
        >
          {file.fileName}
        </button>
      ) : (
        <span className="block truncate text-14 font-bold">{file.fileName}</span>
      )}
      <span className="mt-4 block text-11 whitespace-pre text-ink-faint">
        {file.customSize}
        {"  更新于 "}
        {VelmoraUtils.getYMD(file.updateTime ?? "")}
      </span>
    </span>
  </>
);
