type Tokens = 'None' | 'Access' | 'Spot' | 'Trader' | 'AccessAndSpot' | 'AccessAndTrader' | 'FullToken';

/** The tokens that travel along, bare where "Bearer " doesn't stand before them, and whether the request is signed. */
export type Proof = `${'' | 'bare '}${Tokens}${'' | ' signed'}`;

/**
 * Who asks, where that is settled; the fields of the query, or of a change's body; those of the reply's data. A socket has
 * the fields of what the app says in place of the reply, then those of what the server says. `readFields` tells how fields
 * are written. What is left out is settled nowhere.
 */
type Row = [by: Proof | Proof[], asks?: string, gives?: string, pushes?: string] | 'chosen';

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'SOCKET';

/**
 * By method and address, which begins with the name of a host setting. `{id}` stands for any one part of a path, `{a|b}` for
 * one of these; a change names its query's fields behind "?", a socket the channel of its messages behind "#". The first row
 * that fits counts. `chosen` marks what is settled nowhere, and was made up for this sandbox.
 */
export type Rows = Record<`${Method} ${string}`, Row>;

/** An address, and who asks it, that were made up here; so were its fields, where nobody else has settled them. */
export const chosen = (by: Proof | Proof[], asks: string, gives?: string): Row => [by, asks, gives];
