// Contracts describe what the app and the real servers send. What is "assumed" isn't confirmed by a real server yet.

/** "Spot" is the token of the spot account and of bots, "Trader" that of futures. "FullToken" is all of the user's tokens. */
type Tokens = 'None' | 'Access' | 'Spot' | 'Trader' | 'AccessAndSpot' | 'AccessAndTrader' | 'FullToken';

/** Tokens of a request, and whether it is signed. "bare" tokens are sent without "Bearer ". */
export type Proof = `${'' | 'bare '}${Tokens}${'' | ' signed'}`;

/**
 * Accepted tokens (`[]`: any), fields of the query or of a change's body, and fields of the response's data. For sockets:
 * accepted tokens, fields of the query, of the app's messages, and of the server's messages. See `fields.ts` for the format.
 * Omitted parts are not checked. `assumed`: even the path is assumed, and nothing is checked.
 */
type Row = [by: Proof | Proof[], request?: string, response?: string, pushes?: string] | 'assumed';

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'SOCKET';

/**
 * Definitions by method and path, which starts with the name of a host setting. `{id}` matches one part of a path, `{a|b}` one of
 * these values. A "?" is followed by query fields of a change, a "#" by the channel of a socket message. The first matching row
 * applies.
 */
export type Rows = Record<`${Method} ${string}`, Row>;

/** An ordinary row, whose fields are checked. The name only marks that no real server has confirmed its path and tokens yet. */
export const assumedRow = (by: Proof | Proof[], request: string, response?: string): Row => [
  by,
  request,
  response,
];
