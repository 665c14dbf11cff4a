/*
 * Lists the facts of a perpetual in rows. The latest price determines the smallest order, so that
 * row can change while the page is open, whereas the largest order comes directly from the pair's
 * limits. The leverage part is loaded separately, and only for users with a futures account.
 */
import { View } from 'react-native';
import { accountInfo } from '@/account/state/accountInfo';
import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import { loadTexts } from '@/base/texts/loadTexts';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { lazyView } from '@/component/loading/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { FundingRateView } from '@/market/screens/fundingRate/FundingRateView';
import { useTicker } from '@/market/ticker/useTicker';
import { CoinDetailRow } from '@/market/views/pair/CoinDetailRow';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { TradeValidator } from '@/order/submit/TradeValidator';

const { View: LeverageFacts } = lazyView(
  async () => {
    // Both are awaited, so that the view doesn't appear before its texts are loaded.
    const [facts] = await Promise.all([
      import('@/futures/screens/pairPage/LeverageFacts'),
      loadTexts('futures'),
    ]);
    return facts.LeverageFacts;
  },
  { name: 'leverageFacts' },
);

/** Funding, margin and limits of a perpetual. */
export const PerpFuturesInfoView = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const num = useNum();
  const hasAccount = useSlice(accountInfo).isEnableManualAccount === true;
  const { base, quote, limit, baseDisplay, quoteDisplay } = symbol;
  // Undefined until there is a ticker. Then, or at a price of 0, no minimum is calculated and its
  // row shows "--".
  const latest = useTicker({ base, quote, isActive: usePageActive() })?.latest;
  // Undefined, 0 and anything that isn't a number give "--". The minimum passed in is rounded up,
  // as rounding down would show a quantity below the limit: with 2 decimals, 0.1234 becomes 0.13.
  const size = (quantity?: Numeric) => (Number(quantity) ? `${num(quantity)} ${baseDisplay}` : '--');
  // Orders also have a minimum value.
  const minQuantity =
    latest &&
    TradeValidator.getLimitQtyRange(symbol, latest)[0].toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_CEIL);
  return (
    <View>
      <FundingRateView symbol={symbol} />
      <CoinDetailRow title={st('perp_profit_coin')}>{quoteDisplay}</CoinDetailRow>
      <CoinDetailRow title={st('perp_least_order')}>{size(minQuantity)}</CoinDetailRow>
      <CoinDetailRow title={st('perp_most_order')}>{size(limit?.amount?.max)}</CoinDetailRow>
      {/* The server provides them only to users with a futures account. */}
      {hasAccount && <LeverageFacts symbol={symbol} />}
    </View>
  );
};
