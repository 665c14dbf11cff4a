import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';

// Rows with the balance of a coin, as forms use them for the spot account. `spotRows` creates them from the user's balances. The
// format and its categories are those of an older service, which `balanceSnapshotV2` parses.

/**
 * Category of a balance row.
 * - `TRADE`: the spot account
 * - `TRADER_ACCOUNT`: the account for manual futures trading
 * - `SWAP` and `CM_SWAP`: margin of USDT-margined and coin-margined futures
 * - `DEPOSIT`: money in finance products, not an incoming transfer
 * - `DUAL_AUTO`: money in bots for dual investments
 * - `MODULE_FINANCE`: money in other bots, earn products and cards
 */
export const BALANCE_TYPE_V2 = stringEnum(
  'TRADE',
  'DEBT',
  'ARBITRAGE_STRATEGY',
  'SWAP',
  'CM_SWAP',
  'DEPOSIT',
  'DUAL',
  'DUAL_AUTO',
  'MODULE_FINANCE',
  'TRADER_ACCOUNT',
);
export type BALANCE_TYPE_V2 = keyof typeof BALANCE_TYPE_V2;

/** Price of a coin, and its change within a day: 0.05 is a rise of 5%. */
export interface PriceFields {
  usdPrice: number;
  usdChangePercent: number;
  btcPrice: number;
  btcChangePercent: number;
}

export interface NamedCoin {
  currency: string;
  /** Name on the market. */
  currencyAlias: string;
  fullName: string;
}

/** Balance of a coin in one place. */
export interface ExchangeBalanceV2 extends NamedCoin, PriceFields {
  balanceType: BALANCE_TYPE_V2;
  available: number;
  frozen: number;
  /** Total amount. Negative in rows for debts, which `wallet/spare/balances.ts` creates. */
  balance: number;
  unrealizedProfit?: number;
}

export const pricesOf = (price?: Data): PriceFields => ({
  usdPrice: toNumberOrNaN(price?.price_in_usd),
  usdChangePercent: toNumberOrNaN(price?.change_24h_in_usd),
  btcPrice: toNumberOrNaN(price?.price_in_btc),
  btcChangePercent: toNumberOrNaN(price?.change_24h_in_btc),
});
