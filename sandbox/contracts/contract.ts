// Contracts describe what the app and the real servers send. What is "assumed" isn't confirmed by a real server yet.

import type { ObjectType } from './fields';

/** "Spot" is the token of the spot account and of bots, "Trader" that of futures. "FullToken" is all of the user's tokens. */
type Tokens = 'None' | 'Access' | 'Spot' | 'Trader' | 'AccessAndSpot' | 'AccessAndTrader' | 'FullToken';

/** Tokens of a request, such as "Access without Bearer" or "Spot signed". Usually, the header starts with "Bearer ". */
export type Proof = `${Tokens}${'' | ' without Bearer'}${'' | ' signed'}`;

/** Parts that are omitted aren't checked, except for the query of POST, PUT and PATCH requests, which is empty by default. */
export interface Contract {
  /** No real server has confirmed the path and the tokens yet. They are checked all the same. */
  isPathAssumed?: true;
  /** Accepted tokens. */
  tokens?: Proof | readonly Proof[];
  query?: ObjectType;
  body?: ObjectType;
  /** The data of the response, without its envelope. */
  response?: ObjectType;
  /** Messages that the app sends to a socket. */
  appMessages?: ObjectType;
  /** Messages that the app receives from a socket. */
  serverMessages?: ObjectType;
}

/** Contract of a path that is only assumed. Nothing is checked. */
export const unchecked: Contract = { isPathAssumed: true };

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'SOCKET';

/**
 * Contracts by method and path, which starts with the name of a host setting. `{id}` matches one part of a path, `{a|b}` one of
 * these values. A "#" is followed by the channel of a socket message. The first matching contract applies.
 */
export type Contracts = Record<`${Method} ${string}`, Contract>;
