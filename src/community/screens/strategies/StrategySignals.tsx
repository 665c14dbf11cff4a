import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { unknownText } from '@/bot/card/figureTexts';
import { signalText } from '@/bot/orders/signalText';
import {
  type Strategy,
  type StrategySignal,
  useCopyTradeStrategySignalList,
} from '@/community/strategies/strategy';
import { isSubscriptionActive, useSubscription } from '@/community/strategies/subscription';
import { PagedRows } from '@/component/list/PagedRows';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { priceFormat } from '@/market/pair/priceFormat';

const StrategySignalRow = ({ signal, isSpot }: { signal: StrategySignal; isSpot: boolean }) => {
  const num = useNum();
  const { base, quote, price, time } = signal;
  const pair = SymbolDataProvider.getSymbol(base, quote);
  return (
    <RecordCard
      title={signalText(signal, isSpot)}
      time={time}
      value={
        <CurrencyText text={price ? num(price, priceFormat(pair)) : unknownText} currency={coinName(quote)} />
      }
    />
  );
};

/** Tab with the signals of an expert's trading strategy: when to buy or sell which coin. Only its subscribers can see them. */
export const StrategySignals = ({ strategy }: { strategy: Strategy }) => {
  const st = useStr();
  const isGuest = useAccountInfoUserId() === undefined;
  const { data: subscription, isSuccess, isError } = useSubscription(strategy.id);
  const isSubscribed = isSubscriptionActive(subscription);
  const pages = useCopyTradeStrategySignalList(strategy.id, isSubscribed);
  // The page's footer shows the error, with a retry button.
  if (isError && !subscription) return null;
  // Guests can't have a subscription, so it is never loaded for them.
  const isLoading = !isGuest && !isSuccess && !subscription;
  if (isLoading) return <SkeletonRows isInset hasIcons={false} count={3} />;
  if (!isSubscribed)
    return (
      <EmptyComponent drawing="candles" text={st('strategy_signals_closed')} style={{ paddingTop: 48 }} />
    );
  return (
    <PagedRows pages={pages} emptyState={st('future_no_data')} drawing="candles">
      {(signal) => (
        // Cancels the padding of the page, as the row has its own.
        <View key={signal.id} style={{ marginHorizontal: -16 }}>
          <StrategySignalRow signal={signal} isSpot={strategy.isSpot} />
        </View>
      )}
    </PagedRows>
  );
};
