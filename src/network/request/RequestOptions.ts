import type { AuthType } from './AuthType';

export interface RequestOptions {
  /** A base address of the host table, followed by the path. */
  url: string;
  /** Query parameters of a GET or DELETE, the body of a POST. */
  data?: Record<string, unknown> | string;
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
}

export type Method = 'GET' | 'POST' | 'DELETE';
