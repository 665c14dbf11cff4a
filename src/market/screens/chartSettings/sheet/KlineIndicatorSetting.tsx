import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { ForwardArrow } from '@/component/icon/arrows';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { Indicator } from '@/market/chart/Indicator';
import { indicatorTitleName } from '@/market/chart/indicatorNames';
import {
  changeIndicatorSetting,
  type IndicatorSetting,
  useIndicatorData,
} from '@/market/chart/indicatorSetting';
import { getVelkorSupportedSubIndicator } from '@/market/chart/subIndicators';
import { IndicatorChips } from './IndicatorChips';
import { PositionPriceTip } from './PositionPriceTip';

/** Shows an indicator, or hides it. Where no more than some fit, the one that was shown first makes room. */
const toggleIndicator = (shown: Indicator[], indicator: Indicator, most = Infinity): Indicator[] =>
  shown.includes(indicator)
    ? shown.filter((other) => other !== indicator)
    : [...shown, indicator].slice(-most);

const mainIndicators = [Indicator.ma, Indicator.ema, Indicator.boll, Indicator.sar];
/** More would leave no room for the candles. */
const mostSubIndicators = 2;

type SwitchKey =
  | 'showSpotManualOrderInfo'
  | 'showSpotBotOrderInfo'
  | 'showSpotPositionsPrice'
  | 'showCountDown'
  | 'enableYAxisScale'
  | 'enableKlineVibration';

interface RowProps {
  title: PlainMessageId;
  value: boolean;
  onChange: (value: boolean) => void;
  /** Stands behind the title. */
  tip?: ReactNode;
}

const SwitchRow = ({ title, value, onChange, tip }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.rowTitle}>{st(title)}</Text>
      {tip}
      <View style={style.space} />
      <VelkorSwitch aria-label={st(title)} value={value} onValueChange={onChange} />
    </View>
  );
};

interface Props {
  symbol?: ExchangeSymbol;
  indicatorSetting: IndicatorSetting;
  /** The chart can show what the user holds. */
  enableShowOrder: boolean;
  hideAction: () => void;
}

/** The content of a chart's settings: what is drawn over the candles, below them and beside them. */
export const KlineIndicatorSetting = ({ symbol, indicatorSetting, enableShowOrder, hideAction }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { showMains, showSubs, sub1 } = indicatorSetting;
  const stored = useIndicatorData();
  const change = (part: Partial<IndicatorSetting>) => changeIndicatorSetting({ ...stored, ...part });
  const switchOf = (key: SwitchKey) => ({
    value: indicatorSetting[key],
    onChange: (value: boolean) => change({ [key]: value }),
  });
  const subIndicators = [sub1, ...getVelkorSupportedSubIndicator().filter((other) => other !== sub1)];
  const openIndicator = (indicator: Indicator) => {
    hideAction();
    navigate('IndicatorSettingPage', { indicator });
  };
  return (
    <SheetContentWrap
      theme={theme}
      title={st('chart_settings')}
      onClose={hideAction}
      content={
        <View style={style.content}>
          <IndicatorChips
            title={st('chart_over_candles')}
            indicators={mainIndicators}
            shown={showMains}
            onToggle={(indicator) => change({ showMains: toggleIndicator(showMains, indicator) })}
          />
          <IndicatorChips
            title={st('chart_below_candles')}
            indicators={subIndicators}
            shown={showSubs}
            onToggle={(indicator) =>
              change({ showSubs: toggleIndicator(showSubs, indicator, mostSubIndicators) })
            }
          />
          <View>
            {[...showMains, ...showSubs].map((indicator) => (
              <TouchableOpacity key={indicator} onPress={() => openIndicator(indicator)} style={style.row}>
                <Text style={style.rowTitle}>{indicatorTitleName(indicator, st)}</Text>
                <View style={style.space} />
                <ForwardArrow size={20} color={theme.secondarySub} />
              </TouchableOpacity>
            ))}
          </View>
          <View>
            {enableShowOrder && (
              <>
                <SwitchRow title="chart_own_orders" {...switchOf('showSpotManualOrderInfo')} />
                <SwitchRow title="chart_bot_orders" {...switchOf('showSpotBotOrderInfo')} />
                <SwitchRow
                  title="chart_position_price"
                  {...switchOf('showSpotPositionsPrice')}
                  tip={<PositionPriceTip symbol={symbol ?? {}} hideAction={hideAction} />}
                />
              </>
            )}
            <SwitchRow title="chart_countdown" {...switchOf('showCountDown')} />
            <SwitchRow title="chart_scale" {...switchOf('enableYAxisScale')} />
            <SwitchRow title="chart_vibration" {...switchOf('enableKlineVibration')} />
          </View>
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16 },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  rowTitle: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.accent },
  space: { flex: 1, minWidth: 12 },
}));
