/*
 * Turns what the route gives into a pair, then shows the alert form and the user's alerts for that
 * pair. `ReminderCreateView` finds the pair or shows a placeholder, `PairReminders` lays out the
 * form and shows the list only after sign-in, and `CurrentReminders` picks the pair's alerts from
 * the list that `useReminders` returns. Keys remount the lower parts when the pair or account
 * changes, so they carry over no component state.
 */
import { useNavigation, useRoute } from '@react-navigation/native';
import { Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useLoginRegisterSheet } from '@/account/views/useLoginRegisterSheet';
import { navigate } from '@/base/route/navigation';
import type { ParamsOf } from '@/base/route/params';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { FormScroll } from '@/component/page/FormScroll';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIsMarketLoaded, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { usePairInAddress } from '@/market/views/pair/usePairInAddress';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { ReminderCreateHeaderView } from './ReminderCreateHeaderView';
import { ReminderCurrentListHeader } from './ReminderCurrentListHeader';
import { ReminderRow } from './ReminderRow';
import { useReminders } from './useReminders';

/** The user's price alerts for a pair. */
const CurrentReminders = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { list, isFailed, error, retry } = useReminders();
  // Stays undefined while there is no list, which differs from an empty array: undefined leads to
  // the retry or the spinner, an empty array to the text for no alerts.
  const pairReminders = list?.filter(({ base, quote }) => base === symbol.base && quote === symbol.quote);
  return (
    <>
      <ReminderCurrentListHeader onPress={() => navigate('ReminderAllListPage', { pair: symbol.symbol })} />
      {!pairReminders &&
        (isFailed ? (
          <InlineRetry showImage={false} text={st('reminder_load_failed')} error={error} onRetry={retry} />
        ) : (
          <LoadingView size={24} style={style.loading} />
        ))}
      {pairReminders?.length === 0 && <Text style={style.none}>{st('reminder_none_of_pair')}</Text>}
      {pairReminders?.map((reminder) => (
        <ReminderRow key={reminder.id} reminder={reminder} />
      ))}
    </>
  );
};

/** The form for a new alert, and below it the user's alerts for the pair. */
const PairReminders = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { bottom } = useSafeAreaInsets();
  const userId = useAccountInfoUserId();
  // Guests get `askToSignIn` handed to the form, while for signed-in users it is undefined and
  // their list appears.
  const [isSignedIn, askToSignIn] = useLoginRegisterSheet(useNavigation(), useRoute());
  return (
    <>
      <FormScroll contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <ReminderCreateHeaderView symbol={symbol} askToSignIn={isSignedIn ? undefined : askToSignIn} />
        {isSignedIn && <CurrentReminders key={userId} symbol={symbol} />}
      </FormScroll>
      <StreamNotice />
    </>
  );
};

/** Form for a price alert. Takes the pair's record, or its key from the address. */
export const ReminderCreateView = ({
  symbol: record,
  pair: keyInAddress,
}: Partial<ParamsOf<'ReminderCreatePage'>>) => {
  const st = useStr();
  const key = record?.symbol;
  // The catalogue's entry wins over the record from the route, which serves only while the
  // catalogue doesn't return the pair. If there is a record, its own key is looked up, not the one
  // in the address.
  const symbol = useSymbolInfo(key ?? keyInAddress) ?? record;
  const isMarketLoaded = useIsMarketLoaded(keyInAddress);
  // Writes the key into the address, as a reload loses the record.
  usePairInAddress(key, keyInAddress);

  if (symbol) return <PairReminders key={symbol.symbol} symbol={symbol} />;
  // An unknown key can't be told from one that isn't loaded yet, so the placeholder stays until
  // the market is loaded. Without a key there is nothing to wait for, and the text below appears
  // at once.
  if (keyInAddress && !isMarketLoaded) return <MarketsPlaceholder />;
  return <EmptyComponent text={st('coin_market_unknown')} style={{ paddingTop: 72 }} />;
};

const styles = createStyles((t) => ({
  loading: { flex: 0, paddingVertical: 24 },
  none: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    ...font.body,
    color: t.secondary,
  },
}));
