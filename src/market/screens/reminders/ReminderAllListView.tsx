/*
 * Shows the user's price alerts in groups, each under a header that leads to the form for another
 * alert on that pair. The outer view decides between the sign-in prompt and the list. The list in
 * turn has three states besides the filled one: loading, failed and empty. Both the empty state
 * and the headers lead to the same form, the former by way of the search page.
 */
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { ReminderRow } from './ReminderRow';
import { groupByPair } from './reminderTypes';
import { SignInPrompt } from './SignInPrompt';
import { useReminders } from './useReminders';

/** Name of a pair, which links to the form for a new price alert. */
const PairHeader = ({ pair }: { pair: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The alert only stores the names of the coins, so the pair has to be found in the catalogue
  // before the form can open with it.
  const symbol = useSymbolInfo(pair);
  // Delisted pairs can still have alerts, but new ones can't be created.
  if (!symbol) return <Text style={[style.pair, style.delisted]}>{pair}</Text>;
  return (
    <TouchableOpacity
      aria-label={st('reminder_of_pair', { pair: displayNameOf(symbol) })}
      onPress={() => navigate('ReminderCreatePage', { symbol })}
      style={style.pair}
    >
      <SymbolName symbol={symbol} />
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * Mounted only for signed-in users, so the alerts are not requested for guests.
 */
const AllReminders = ({ pair: first }: { pair?: string }) => {
  const st = useStr();
  const { bottom } = useSafeAreaInsets();
  const { list, isFailed, error, retry } = useReminders();
  // No list means that it is still loading or that loading failed, and isFailed tells which. The
  // list is tested first, so alerts that are already there stay on screen even if isFailed is set.
  if (!list)
    return (
      <PageLoadingOrError
        isLoading={!isFailed}
        text={st('reminder_load_failed')}
        error={error}
        onRetry={retry}
      />
    );
  // An empty list is a successful answer, so it offers a way to create the first alert and no
  // retry.
  if (!list.length)
    return (
      <EmptyComponent
        drawing="clock"
        text={st('reminder_none')}
        buttonText={st('reminder_choose_pair')}
        onPress={() =>
          navigate('HomeSearchPage', {
            coinOnly: true,
            // The search page hands the chosen symbol to this callback, which goes straight on to
            // the form.
            onSelect: (symbol) => navigate('ReminderCreatePage', { symbol }),
          })
        }
        style={{ paddingTop: 72, paddingHorizontal: 32 }}
      />
    );
  // The bottom inset is added to the padding, so the last alert can be scrolled clear of the
  // system's navigation area.
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      {groupByPair(list, first).map(([pair, reminders]) => (
        <View key={pair}>
          <PairHeader pair={pair} />
          {reminders.map((reminder) => (
            <ReminderRow key={reminder.id} reminder={reminder} />
          ))}
        </View>
      ))}
    </ScrollView>
  );
};

/** All price alerts of the user, grouped by pair. Alerts of `pair` come first. */
export const ReminderAllListView = ({ pair }: { pair?: string }) => {
  const userId = useAccountInfoUserId();
  // The key remounts the list when another account signs in, so component state of the previous
  // account is not carried over.
  return userId ? <AllReminders key={userId} pair={pair} /> : <SignInPrompt />;
};

/**
 * A delisted name is a plain Text, which flex alignment does not centre. Its line height of 44
 * equals the minimum height and does so instead.
 */
const styles = createStyles((t) => ({
  pair: {
    minHeight: 44,
    marginTop: 8,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  delisted: { fontSize: 14, lineHeight: 44, fontWeight: 'bold', color: t.secondary },
}));
