import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { toTrade, type WalletTrade } from '@/onchain/records/traders';

/** Adds the contract to a trade if the request was about a single token. */
export const toTradeOf =
  (token_address: string | undefined) =>
  (trade: Data): WalletTrade =>
    toTrade(token_address ? { ...trade, token: { ...toRecordOrEmpty(trade.token), token_address } } : trade);
