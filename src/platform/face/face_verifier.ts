import { device } from "../device/device";
import { standIns } from "../stand_in/stand_ins";

/** The service that finds out whether the person before the camera is the one whom a case of the server's is about. */
export interface FaceVerifier {
  /** What the service has to know of the phone before the server opens a case; nothing when that can't be read. */
  metaInfo(): Promise<string | null>;
  /** Looks at the user. Answers "code,message": "1000" for the right one, "1001" without a camera, anything else for a no. */
  verify(certifyId: string): Promise<string | null>;
}

/** In a browser there is no such service: it shows the camera's picture, and whoever sits there says what would come of it. */
export const faceVerifier: FaceVerifier = {
  metaInfo: async () => JSON.stringify({ deviceType: "h5", appVersion: device.version }),
  verify: () => standIns.face(),
};
