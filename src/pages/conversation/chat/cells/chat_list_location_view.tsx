/*
 * Shows an address, with a small map above it if `isOnMap` accepts the coordinates. It serves two
 * kinds of message: a place that somebody sent, with its fields on the message itself, and a place
 * of work from a custom event, with its fields in `customExtsModel`. Only the second asks whether
 * the place suits, and only the side that did not send it gets the `Answers`.
 */
import { observer } from "mobx-react-lite";
import { isOnMap } from "@/actions/directions";
import { useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { quote } from "@/shared/sentence";
import { PlacePreview } from "@/widgets/places/place_preview";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatSendController } from "../chat_send_controller";
import { Answers } from "./cards";
import { type CellProps, Said } from "./cell";

/** An address, which is the recruiter's word, is shown as a whole. */
const LONGEST = 200;

const pin = <VelmoraImage source="assets/images/location.svg" width={21} height={27} />;

/** A place on a small map. Of a place of work the job seeker says whether it suits. */
export const ChatListLocationView = observer(({ message }: CellProps) => {
  const { argModel, userInfo, isJobSeeker, isMine } = useLogic(ChatSendController);
  const mine = isMine(message);
  const isWorkPlace = message.msgType === "custom";
  const exts = message.customExtsModel;
  // An event may carry its coordinates as text, so "39.52" becomes 39.52 here, and an undefined
  // one becomes NaN.
  const place = isWorkPlace ? { latitude: Number(exts.latitude), longitude: Number(exts.longitude) } : message;
  const address = (isWorkPlace ? exts.address : message.address) ?? "";
  // Names the recruiter's company on both sides: the partner's for a job seeker, one's own for a
  // recruiter.
  const corporationName = (isJobSeeker ? argModel.targetCompany : userInfo?.companyName) ?? "";
  return (
    <Said message={message}>
      <div className={`w-247 overflow-hidden rounded-9 bg-white ${mine ? "rounded-tr-3" : "rounded-tl-3"}`}>
        {isOnMap(place) && (
          <PlacePreview
            place={place}
            address={address}
            mark={pin}
            className="h-99"
            onTap={() =>
              void AppNavigator.toCompanyAddress({
                address,
                corporationName,
                latitude: place.latitude,
                longitude: place.longitude,
              })
            }
          />
        )}
        <div className="px-8 py-13">
          <p className="text-12 text-ink-faint select-text">{isWorkPlace ? quote(address, LONGEST) : address}</p>
          {isWorkPlace && <p className="mt-5 text-14">您是否接受此工作地点？</p>}
          {isWorkPlace && !mine && (
            <div className="mt-10">
              <Answers message={message} refuse="暂不考虑" agree="可以接受" />
            </div>
          )}
        </div>
      </div>
    </Said>
  );
});
