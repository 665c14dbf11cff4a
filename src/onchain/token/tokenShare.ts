import type { Translate } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, type useWalletFormatters } from '@/onchain/amounts';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { walletLink } from '@/onchain/share/shareWallet';

type SharedToken = Pick<TokenDetail, 'symbol' | 'price' | 'price_24h' | 'smart_buy_24h' | 'smart_sell_24h'>;

/** Message for sharing a token, with all known data. `price_24h` is the price change within a day, in percent. */
export const tokenShareTitle = (
  { symbol, price, price_24h, smart_buy_24h, smart_sell_24h }: SharedToken,
  st: Translate,
  format: Pick<ReturnType<typeof useWalletFormatters>, 'price' | 'percent'>,
): string => {
  // Trades of successful wallets during the last day.
  const tradeCount = [smart_buy_24h, smart_sell_24h]
    .filter(isKnownNumber)
    .reduce((sum, count) => sum + count, 0);
  const hasPrice = isKnownNumber(price) && !new SafeDecimal(price).isZero();
  const change = format.percent(price_24h);
  const priceTexts = {
    price: format.price(price),
    side: st(Number(price_24h) >= 0 ? 'onchain_price_up' : 'onchain_price_down'),
    // A change of 0 is formatted without a sign.
    change: Number(price_24h) === 0 ? `+${change}` : change,
  };
  // The price is mentioned only together with its change.
  if (!hasPrice || !isKnownNumber(price_24h))
    return tradeCount
      ? st('trade_wallet_coin_share_link_title_no_price', { txs: tradeCount, symbol })
      : st('trade_wallet_coin_share_link_title_no_data', { symbol });
  if (tradeCount) return st('trade_wallet_coin_share_link_title', { txs: tradeCount, symbol, ...priceTexts });
  // Despite its name, this text mentions no trades.
  return st('trade_wallet_coin_share_link_title_txs', { symbol, ...priceTexts });
};

/**
 * Link to a token's page. Earlier versions of the app expect `mode`, and the address in `item`, where the current version finds it,
 * too. Versions before `minVersion` can't open it.
 */
export const tokenLink = (token_address: string): string =>
  walletLink('WalletCoinDetailPage', {
    params: { mode: 'FULL_FORCE_BALANCE', item: { token_address } },
    minVersion: '20303019',
  });
