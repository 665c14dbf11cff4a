/** What a screen says of an account; further fields go to the server as they are. */
export interface AccountRequest extends Record<string, unknown> {
  account: string;
  account_type: string;
}
