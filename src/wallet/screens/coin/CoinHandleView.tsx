import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import Lock from 'lucide-react-native/icons/lock';
import ReceiptText from 'lucide-react-native/icons/receipt-text';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** What can be done with a coin that the user holds. */
export const CoinHandleView = ({ coin }: { coin: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const actions = [
    ['assets_deposit', ArrowDownToLine, () => navigate('DepositInfoDisplayPage', { currentCoinName: coin })],
    ['assets_withdraw', ArrowUpFromLine, () => navigate('withdraw', { coin })],
    ['coin_holding_frozen', Lock, () => navigate('FrozenBalancePage', { coin })],
    ['coin_holding_journal', ReceiptText, () => navigate('SpotCoinJournalPage', { coin })],
  ] as const;
  return (
    <View style={style.row}>
      {actions.map(([title, Icon, open]) => (
        <TouchableOpacity key={title} onPress={open} style={style.action}>
          <Icon size={24} color={accent} strokeWidth={1.75} />
          <Text numberOfLines={2} style={style.title}>
            {st(title)}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, marginTop: 24 },
  action: {
    flex: 1,
    minHeight: 72,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    padding: 4,
    borderRadius: 12,
    backgroundColor: t.bgSub,
  },
  title: { fontSize: 12, lineHeight: 16, textAlign: 'center', color: t.accent },
}));
