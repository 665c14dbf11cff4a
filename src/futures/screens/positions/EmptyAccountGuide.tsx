import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import GraduationCap from 'lucide-react-native/icons/graduation-cap';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { reportDemoMoney } from '@/futures/screens/open/useDemoMoney';
import { useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { changeFuturesPageSymbol } from '@/order/tradePage';

interface Props {
  /** The user has selected a demo pair. */
  isPractising?: boolean;
  /** False for one-click positions: they are paid from the spot account, so the futures account needs no funds. */
  needsFunds?: boolean;
  /** Initially selected coin of a transfer. */
  coin?: string;
}

/** Offers users with an empty futures account to add funds or to trade with demo money. */
export const EmptyAccountGuide = ({ isPractising = false, needsFunds = true, coin = 'USDT' }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // `isApplied`: the user has already received the demo money. Any non-empty text makes the hook request this.
  const { isApplied, applyVirtualCoin } = useApplyVirtualCoin('positions');
  const demoPair = useSymbolAll().futurePSymbolData.symbols.find(({ symbol }) => isVirtualSymbol(symbol));

  const startDemo = async () => {
    if (!demoPair) return;
    if (!isApplied) {
      const { status } = await applyVirtualCoin((outcome) => void reportDemoMoney(outcome));
      if (status !== 'accepted') return;
    }
    changeFuturesPageSymbol(demoPair.symbol);
  };
  const waysToFund = [
    { text: st('word_deposit'), Icon: ArrowDownToLine, onPress: () => navigate('Deposit') },
    {
      text: st('transfer_button_title'),
      Icon: ArrowLeftRight,
      // `isOnTheWay` makes the transfer page close after the transfer, so that the user returns to this page.
      onPress: () => navigate('FutureAccountCoinTransfer', { coin, isOnTheWay: true }),
    },
  ];
  const options = [
    // Demo money can't be deposited or transferred.
    ...(needsFunds && !isPractising ? waysToFund : []),
    ...(demoPair && !isPractising
      ? [{ text: st('futures_guide_practise'), Icon: GraduationCap, onPress: () => void startDemo() }]
      : []),
  ];
  const title = needsFunds ? 'futures_guide_title' : 'list_footer_no_position_data';
  return (
    <View style={style.guide}>
      <Text style={style.title}>{st(isPractising ? 'vusd_intro_title' : title)}</Text>
      {isPractising && <Text style={style.text}>{st('vusd_tooltip')}</Text>}
      <View style={options.length > 0 && style.options}>
        {options.map(({ text, Icon, onPress }) => (
          <TouchableOpacity key={text} role="button" onPress={onPress} style={style.option}>
            <Icon size={24} color={accent} />
            <Text style={style.name}>{text}</Text>
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  guide: { paddingVertical: 32, alignItems: 'center', gap: 8 },
  title: { ...font.large, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
  options: { alignSelf: 'stretch', flexDirection: 'row', gap: 8, paddingTop: 12 },
  option: {
    flex: 1,
    minHeight: 76,
    padding: 8,
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  name: { ...font.label, fontWeight: '600', textAlign: 'center', color: t.accent },
}));
