import type { AuthType } from './AuthType';

export interface RequestOptions {
  /** Host from `hosts()`, followed by the path. */
  url: string;
  /** Query parameters for GET and DELETE, otherwise the body. Texts are sent unchanged. */
  data?: Record<string, unknown> | unknown[] | string;
  /** Which of the user's tokens are sent. Default: none. */
  authType?: AuthType;
  /** Adds the headers "Timestamp" and "Signature", signed with the user's secret. */
  signature?: boolean;
  headers?: Record<string, string>;
  /** Adds the query parameters that identify this client. Default: true. */
  needCommonParams?: boolean;
  /** Adds "Bearer " before the tokens. Default: true. */
  needBearer?: boolean;
  /** Adds the header "X-Signature", signed with the app's secret instead of the user's. See `calcEnvSign`. */
  needRiskSignature?: boolean;
  /** Returns only the data of the response. Default: true. If false, returns the whole body. */
  needProcessResp?: boolean;
  /**
   * Required for requests that create, change or move something: they are sent once, even if no response arrives.
   *
   * A text is the id of the request, created at the tap. It is sent as `client_order_id`, unless the request already has one.
   * Servers process each id only once, as browsers silently repeat requests when a connection closes early.
   *
   * `true` is for endpoints without ids.
   */
  once?: string | true;
  /** Marks a POST request as a query, which is repeated after a timeout like a GET request. */
  isQuery?: boolean;
}

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
