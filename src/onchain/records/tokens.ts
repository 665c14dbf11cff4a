import {
  type Data,
  defineRecord,
  type Field,
  numberOrNaN,
  requireList,
  text,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { address, decimal, decimals, optionalFlag } from './fields';
import { quoteName, tokenNameFields } from './tokenNameFields';

// Tokens of the on-chain wallet, which are identified by their contracts on Ethereum.

/** Periods of a token's small price chart. */
export type StatisticPeriod = '1D' | '7D' | '30D';

/** Placeholder address of ETH, which has no contract and needs no approval. */
export const ETH_ADDRESS = `0x${'e'.repeat(40)}`;
/** Despite its name, the maximum number of decimals of displayed and entered amounts. Tokens with fewer use their own number. */
export const MIN_DISPLAY_DECIMALS = 8;
/** Contract of USDT on Ethereum. Tokens are identified by contract, as anyone can copy a symbol. */
const USDT_ADDRESS = '0xdac17f958d2ee523a2206206994597c13d831ec7';
/** Tokens that every wallet lists, even without a balance. */
export const WALLET_FIXED_TOKEN_LIST: readonly string[] = [ETH_ADDRESS, USDT_ADDRESS];

export const tokenFields = {
  token_address: address,
  symbol: tokenNameFields.symbol,
  name: tokenNameFields.name,
  logo: text(),
  /** Number of decimals of amounts. Can be 0. If `undefined`, the token can't be swapped or sent. */
  decimals,
  /** In US dollars. */
  price: decimal,
  /** Price change within a day, in percent: "12.5" is +12.5%. */
  price_24h: decimal,
  /** The server warns of this token. Some lists omit it, see `useCompleteToken`. */
  is_show_alert: optionalFlag,
  /** From 1 on, the token has the tag for frequently traded tokens. */
  hot_level: numberOrNaN(),
};

/** Contracts by the names that other tokens imitate, in capitals and without punctuation. */
const contractsByName: Partial<Record<string, string>> = {
  ETH: ETH_ADDRESS,
  ETHER: ETH_ADDRESS,
  ETHEREUM: ETH_ADDRESS,
  USDT: USDT_ADDRESS,
  TETHER: USDT_ADDRESS,
  TETHERUSD: USDT_ADDRESS,
};

/**
 * Anyone can name a token "USDT". If its contract isn't that of the real coin, returns the name in quotation marks, as a warning.
 */
const quoteImitation = (name: unknown, token_address: string): unknown => {
  if (typeof name !== 'string') return name;
  const contract = contractsByName[name.toUpperCase().replace(/[^A-Z\d]/g, '')];
  return contract === undefined || contract === token_address ? name : quoteName(name);
};

/** Like `defineRecord`, for records with the fields of a token. ETH has 18 decimals, even if the server omits them. */
export const defineToken = <Fields extends Record<string, Field<unknown>>>(fields: Fields) => {
  const read = defineRecord(fields);
  return (record: unknown) => {
    const data = toRecordOrEmpty(record);
    const token_address = address.read(data.token_address);
    return read({
      ...data,
      symbol: quoteImitation(data.symbol, token_address),
      name: quoteImitation(data.name, token_address),
      ...(token_address === ETH_ADDRESS && { decimals: 18 }),
    });
  };
};
export const toToken = defineToken(tokenFields);
export type WalletToken = ReturnType<typeof toToken>;
/** Returns the known tokens of a price request. Some responses have no addresses, but a `null` for each unknown token. */
export const toPrices = (response: Data, requestedAddresses: readonly string[]): WalletToken[] => {
  // Leaves out `null` entries. The others stay the same objects, so that `indexOf` finds their positions below.
  const priceRecords = requireList(response, 'tokens');
  const { tokens: entries } = response;
  // With one entry per requested token, a price without an address belongs to the request's token at the same position.
  const hasEntryPerToken = Array.isArray(entries) && entries.length === requestedAddresses.length;
  const requestedAddressOf = (price: Data) =>
    hasEntryPerToken ? requestedAddresses[entries.indexOf(price)] : undefined;
  return priceRecords.map((price) =>
    toToken({ ...price, token_address: price.token_address ?? requestedAddressOf(price) }),
  );
};
export const token: Field<WalletToken> = { read: (value) => toToken(toRecordOrEmpty(value)) };
