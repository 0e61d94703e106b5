/*
 * Shows the default avatars of the current environment as a group of radio buttons. It keeps no
 * choice of its own: a click hands the picture's address to `onChoose`, and the mark moves once
 * the parent passes that address back as `chosen`.
 */
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { unit } from "../unit";
import { ChoiceMark } from "../velmora_choice";
import { VelmoraImage } from "../velmora_image";

interface PlatformAvatarsProps {
  /** The address of the chosen one. */
  chosen: string | null;
  onChoose: (avatar: string) => void;
  /**
   * Width and height alike, of the button and of the picture in it.
   */
  size: number;
  markSize: number;
}

/** The pictures that the platform offers to whoever would rather not show a photo. */
export const PlatformAvatars = ({ chosen, onChoose, size, markSize }: PlatformAvatarsProps) => (
  <div role="radiogroup" aria-label="平台头像" className="flex justify-between">
    {EnvConfig.current.defaultAvatars.map((avatar, index) => (
      <button
        key={avatar}
        type="button"
        role="radio"
        aria-checked={avatar === chosen}
        aria-label={`头像${index + 1}`}
        className="relative"
        style={{ width: unit(size), height: unit(size) }}
        onClick={() => onChoose(avatar)}
      >
        {VelmoraImage.userAvatar(avatar, { width: size, height: size })}
        <span className="absolute top-0 right-0 flex">
          <ChoiceMark isChosen={avatar === chosen} size={markSize} />
        </span>
      </button>
    ))}
  </div>
);
