type Tokens = 'None' | 'Access' | 'Spot' | 'Trader' | 'AccessAndSpot' | 'AccessAndTrader' | 'FullToken';

/** Tokens of a request, without "Bearer " for bare ones, and whether the request is signed. */
export type Proof = `${'' | 'bare '}${Tokens}${'' | ' signed'}`;

/**
 * Accepted tokens, fields of the query or of a change's body, and fields of the response's data. For sockets: messages of the
 * app, then messages of the server. See `readFields` for the format. Omitted parts are not checked. For a row with the value
 * `assumed`, even the path is assumed by the sandbox, and nothing is checked.
 */
type Row = [by: Proof | Proof[], request?: string, response?: string, pushes?: string] | 'assumed';

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'SOCKET';

/**
 * Definitions by method and path, which starts with the name of a host setting. `{id}` matches one part of a path, `{a|b}` one of
 * these values. A "?" is followed by query fields of a change, a "#" by the channel of a socket message. The first matching row
 * applies.
 */
export type Rows = Record<`${Method} ${string}`, Row>;

/** A row whose path and tokens are assumed, and its fields, unless they are used elsewhere too. */
export const assumedRow = (by: Proof | Proof[], request: string, response?: string): Row => [
  by,
  request,
  response,
];
