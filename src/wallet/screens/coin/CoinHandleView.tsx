/*
 * Offers a row of shortcuts for one coin: deposit, withdrawal, frozen balance and, if it is
 * visible to the user, the journal. Each entry combines a text key, an icon and a function that
 * navigates with the coin as parameter. Before the row is drawn, these functions are wrapped so
 * that the caller's callback runs first.
 */
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import Lock from 'lucide-react-native/icons/lock';
import ReceiptText from 'lucide-react-native/icons/receipt-text';
import { navigate } from '@/base/route/navigation';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ActionRow } from '@/component/button/ActionRow';
import { useIsCoinJournalVisible } from '@/wallet/journal/useIsCoinJournalVisible';

interface Props {
  coin: string;
  /** Called before another page opens. */
  onLeave?: () => void;
}

/** Actions for a coin in the user's balance. */
export const CoinHandleView = ({ coin, onLeave }: Props) => {
  const style = useStyle(styles);
  const hasJournal = useIsCoinJournalVisible();
  const journal = [
    'coin_holding_journal',
    ReceiptText,
    () => navigate('SpotCoinJournalPage', { coin }),
  ] as const;
  const actions = [
    ['word_deposit', ArrowDownToLine, () => navigate('DepositInfoDisplayPage', { currentCoinName: coin })],
    ['assets_withdraw', ArrowUpFromLine, () => navigate('withdraw', { coin })],
    ['coin_holding_frozen', Lock, () => navigate('FrozenBalancePage', { coin })],
    ...(hasJournal ? [journal] : []),
  ] as const;
  // The callback comes before the navigation, so that a sheet that contains this row can dismiss
  // itself before the page opens. Wrapping the finished list covers the optional journal too, and
  // a new entry needs no call of its own.
  const actionsThatLeave = actions.map(([title, icon, open]) => {
    const leave = () => {
      onLeave?.();
      open();
    };
    return [title, icon, leave] as const;
  });
  return <ActionRow actions={actionsThatLeave} gap={8} style={style.row} actionStyle={style.action} />;
};

const styles = createStyles((t) => ({
  row: { paddingHorizontal: 16, marginTop: 24 },
  action: {
    flexBasis: 0,
    minWidth: 72,
    minHeight: 72,
    justifyContent: 'center',
    padding: 4,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
}));
