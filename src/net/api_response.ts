/** The result of an API operation: server refusals and transport errors are values, not exceptions. */
export class ApiResponse<T = null> {
  responseData: T | null = null;
  isSuccess = true;
  /** The server's code; 200 as well when the request did not get through. */
  code = 200;
  msg: string | null = null;
}
