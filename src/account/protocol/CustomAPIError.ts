/** A request to the account service that got no answer which the app can read. */
export class CustomAPIError extends Error {
  override name = 'CustomAPIError';
  constructor(
    readonly code: -99998 | -99999 | -99900,
    message: string,
  ) {
    super(message);
  }
}
