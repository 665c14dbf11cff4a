import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useServerTime } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { DelistingTip, SymbolMaintainTips } from '@/market/screens/maintenance/SymbolMaintainTips';
import { second } from '@/network/clock/spans';
import { countdownText } from '@/network/date/countdownText';
import { detectRuleType, getTradeTimeHint, type TradeTimeHint, TradeTimeHintType } from './tradeTimeHint';
import { useDismissedState } from './useDismissedState';
import { useTradingHours } from './useTradingHours';

/** By result of `detectRuleType`: the market closes only for the weekend, daily at the same times, or at irregular times. */
const tradeTimeHintTypeMap = {
  continuous: {
    ClosingSoon: 'trade_time_5_24_close_market_soon',
    OpeningSoon: 'trade_time_5_24_open_market_soon',
    Closed: 'trade_time_5_24_close_market',
  },
  daily: {
    ClosingSoon: 'trade_time_5_7_close_market_soon',
    OpeningSoon: 'trade_time_5_7_open_market_soon',
    Closed: 'trade_time_5_7_close_market',
  },
  irregular: {
    ClosingSoon: 'delayed_open_early_close_close_market_soon',
    OpeningSoon: 'delayed_open_early_close_open_market_soon',
    Closed: 'delayed_open_early_close_close_market',
  },
} as const;

interface HintProps extends TradeTimeHint {
  pairKey: string;
  ruleType: keyof typeof tradeTimeHintTypeMap;
}

const Hint = ({ pairKey, ruleType, type, countdownSeconds }: HintProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  // A dismissed hint stays hidden for a day.
  const { visible, dismiss } = useDismissedState(`trade_time_hint/${pairKey}/${type}`);
  if (!visible) return null;
  const countDownTime = countdownText(countdownSeconds * 1000);
  return (
    <View role="status" style={style.notice}>
      <Text style={style.text}>{st(tradeTimeHintTypeMap[ruleType][type], { countDownTime })}</Text>
      <TouchableOpacity aria-label={st('common_close')} onPress={dismiss} style={style.close}>
        <X size={16} color={colorWarning} />
      </TouchableOpacity>
    </View>
  );
};

interface Props {
  symbol: ExchangeSymbol;
  /** The parent already has a margin. */
  isInset?: boolean;
}

/**
 * Notices about a pair: that its market is closed or will soon open or close, or otherwise that the pair is under maintenance. A
 * second notice appears if the pair will be delisted.
 */
export const MarketHoursNotice = ({ symbol, isInset }: Props) => {
  const style = useStyle(styles);
  const margin = !isInset && style.margin;
  const hours = useTradingHours(symbol);
  const time = useServerTime(usePageActive() && hours ? second : undefined);
  const hint = hours && getTradeTimeHint(hours, time);
  // "Closes soon" would be wrong if trading has stopped already: for maintenance, or for a public holiday, which the weekly hours
  // don't contain.
  const isStoppedAlready =
    useMaintainSymbolList().includes(symbol.symbol) && hint?.type === TradeTimeHintType.ClosingSoon;
  return (
    <>
      {hint && !isStoppedAlready ? (
        <View style={margin}>
          <Hint {...hint} pairKey={symbol.symbol} ruleType={detectRuleType(hours?.weeks ?? {})} />
        </View>
      ) : (
        <SymbolMaintainTips symbolInfo={symbol} style={margin} />
      )}
      <DelistingTip symbol={symbol} style={margin} />
    </>
  );
};

const styles = createStyles((t) => ({
  margin: { marginHorizontal: 16, marginTop: 8 },
  notice: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    paddingStart: 12,
    borderRadius: corner.control,
    backgroundColor: t.notice,
  },
  text: {
    flex: 1,
    paddingVertical: 8,
    ...font.label,
    fontVariant: ['tabular-nums'],
    color: t.colorWarning,
  },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
