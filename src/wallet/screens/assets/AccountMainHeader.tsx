import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import CreditCard from 'lucide-react-native/icons/credit-card';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import Gift from 'lucide-react-native/icons/gift';
import History from 'lucide-react-native/icons/history';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { report } from '@/network/report/analytics';
import { showDepositSheet, showTransferSheet } from '../../views/walletSheets';

const buyCrypto = () => {
  report('buy_crypto_click', {});
  showDepositSheet('assets');
};

const actions = [
  ['assets_deposit', ArrowDownToLine, () => navigate('Deposit')],
  ['assets_withdraw', ArrowUpFromLine, () => navigate('withdraw')],
  ['assets_transfer', ArrowLeftRight, () => showTransferSheet()],
  ['assets_buy', CreditCard, buyCrypto],
  ['assets_gift', Gift, () => navigate('RedPacket')],
  ['assets_history', History, () => navigate('dwHistory')],
] as const;

/** What can be done with money, a tap away. */
export const AccountMainHeader = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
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
  row: { flexDirection: 'row', paddingHorizontal: 8, paddingTop: 16, paddingBottom: 8 },
  action: { flex: 1, minHeight: 56, alignItems: 'center', gap: 4, paddingHorizontal: 2 },
  title: { fontSize: 12, lineHeight: 16, textAlign: 'center', color: t.accent },
}));
