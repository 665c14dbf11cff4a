import type { AuthType } from './AuthType';

export interface RequestOptions {
  /** A base address of the host table, followed by the path. */
  url: string;
  /** Query parameters of a GET or DELETE, the body of a POST or PATCH, which can also be a list, or a text that goes as it is. */
  data?: Record<string, unknown> | unknown[] | string;
  authType?: AuthType;
  /** Signs the request with the user's secret: the headers "Timestamp" and "Signature". */
  signature?: boolean;
  headers?: Record<string, string>;
  /** Adds the query parameters that tell the servers which client asks. */
  needCommonParams?: boolean;
  /** Writes "Bearer " before the tokens. */
  needBearer?: boolean;
  /** Signs the request for the environment: the header "X-Signature". */
  needRiskSignature?: boolean;
  /** Gives the reply's data; the body as it came when false. */
  needProcessResp?: boolean;
  /**
   * For what creates, changes or moves something: it is sent once, also when no answer comes. The id, made at the tap,
   * goes along as `client_order_id`, unless the request holds it under another name: browsers repeat a request silently
   * when a kept line closes early, and the server books an id once. `true` is for requests that know no id.
   */
  once?: string | true;
  /** It only asks, though it has a body: after a time-out it is sent again, as a GET is. */
  isQuestion?: boolean;
}

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
