import { device } from "../device/device";
import { isForThisMachine, standIns } from "../stand_in/stand_ins";

/** The service that finds out whether the person before the camera is the one whom a case of the server's is about. */
export interface FaceVerifier {
  /** Where there is none, people go on by what they say of themselves, and are told who looks at that. */
  readonly isThere: boolean;
  /** What the service has to know of the phone before the server opens a case; nothing when that can't be read. */
  metaInfo(): Promise<string | null>;
  /** Looks at the user. Answers "code,message": "1000" for the right one, "1001" without a camera, anything else for a no. */
  verify(certifyId: string): Promise<string | null>;
}

/** There is none yet. Its stand-in shows the camera's picture, and whoever sits there says what would come of it. */
export const faceVerifier: FaceVerifier = {
  isThere: isForThisMachine,
  metaInfo: async () => JSON.stringify({ deviceType: "h5", appVersion: device.version }),
  verify: () => standIns.face(),
};
