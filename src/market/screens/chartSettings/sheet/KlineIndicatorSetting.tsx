import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { LinkRow } from '@/component/row/LinkRow';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { changeFuturePriceType, FuturePrice, futurePriceType } from '@/market/chart/futurePriceType';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { indicatorTitleName } from '@/market/chart/indicators/indicatorNames';
import type { IndicatorSetting } from '@/market/chart/indicators/indicatorSetting';
import { getVelkorSupportedSubIndicator } from '@/market/chart/indicators/subIndicators';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import {
  mainIndicators,
  useChangeIndicators,
} from '@/market/screens/chartSettings/indicator/visibleIndicators';
import { hasAveragePrice } from '@/market/screens/coin/chart/userMarks/useSpotMarks';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { hasHaptics } from '@/platform/device/haptics';
import { BotSelection, FuturesBotSelection } from './BotSelection';
import { IndicatorChips } from './IndicatorChips';
import { PositionPriceTip } from './PositionPriceTip';
import { SettingPositionSwitch } from './SettingPositionSwitch';
import { useYAxisScaleBadge } from './yAxisScaleBadge';

/** Switches that are stored in `IndicatorSetting`. The first three are for futures. */
type SwitchKey =
  | 'showOrderInfo'
  | 'showPositions'
  | 'trailPosition'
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
  /** Shown after the title. */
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
  /** Undefined for charts without a pair on the exchange: of on-chain tokens, and of prices calculated from two pairs. */
  symbol?: ExchangeSymbol;
  indicatorSetting: IndicatorSetting;
  /** The chart can show the user's orders and positions. */
  enableShowOrder: boolean;
  hideAction: () => void;
}

/** Content of the chart settings: indicators, the user's orders and positions, and the axes. */
export const KlineIndicatorSetting = ({ symbol, indicatorSetting, enableShowOrder, hideAction }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { showMains, showSubs, sub1 } = indicatorSetting;
  const { change, toggleMain, toggleSub } = useChangeIndicators();
  const intervalBarPosition = useAppPreferences('futuresChartsSettingPosition');
  const priceType = useSlice(futurePriceType);
  const isScaleNew = useYAxisScaleBadge();
  // Charts without a pair have the settings of spot charts.
  const isFutures = symbol?.isSpot === false;
  const switchPropsOf = (key: SwitchKey) => ({
    value: indicatorSetting[key],
    onChange: (value: boolean) => change({ [key]: value }),
  });
  // Indicators below the candles. The volume comes first: `SpotCandleSetting`, which renders this, always passes it as `sub1`.
  const subIndicators = [sub1, ...getVelkorSupportedSubIndicator().filter((other) => other !== sub1)];
  const openIndicator = (indicator: Indicator) => {
    hideAction();
    navigate('IndicatorSettingPage', { indicator });
  };
  return (
    <SheetContentWrap
      title={st('chart_settings')}
      onClose={hideAction}
      content={
        <View style={style.content}>
          <IndicatorChips
            title={st('chart_over_candles')}
            indicators={mainIndicators}
            enabledIndicators={showMains}
            onToggle={toggleMain}
          />
          <IndicatorChips
            title={st('chart_below_candles')}
            indicators={subIndicators}
            enabledIndicators={showSubs}
            onToggle={toggleSub}
          />
          <View>
            {[...showMains, ...showSubs].map((indicator) => (
              <LinkRow
                key={indicator}
                role="button"
                text={indicatorTitleName(indicator, st)}
                onPress={() => openIndicator(indicator)}
              />
            ))}
          </View>
          <View>
            {enableShowOrder && !isFutures && (
              <>
                <SwitchRow title="chart_own_orders" {...switchPropsOf('showSpotManualOrderInfo')} />
                <SwitchRow title="chart_bot_orders" {...switchPropsOf('showSpotBotOrderInfo')} />
                {symbol && indicatorSetting.showSpotBotOrderInfo && <BotSelection symbol={symbol} />}
                {(!symbol || hasAveragePrice(symbol)) && (
                  <SwitchRow
                    title="chart_position_price"
                    {...switchPropsOf('showSpotPositionsPrice')}
                    tip={<PositionPriceTip symbol={symbol ?? {}} hideAction={hideAction} />}
                  />
                )}
              </>
            )}
            {enableShowOrder && isFutures && (
              <>
                <SwitchRow title="chart_own_orders" {...switchPropsOf('showOrderInfo')} />
                <SwitchRow title="chart_own_positions" {...switchPropsOf('showPositions')} />
                {indicatorSetting.showPositions && (
                  <SwitchRow title="chart_trailing_stops" {...switchPropsOf('trailPosition')} />
                )}
                {
                  // Charts of coin-margined pairs never show orders of bots: see `useFuturesMarks`.
                  !SymbolUtils.isFuturesCMSymbol(symbol) && <FuturesBotSelection symbol={symbol} />
                }
              </>
            )}
            {isFutures && (
              <SwitchRow
                title="chart_mark_price"
                value={priceType === FuturePrice.mark_price}
                onChange={(isMark) =>
                  changeFuturePriceType(isMark ? FuturePrice.mark_price : FuturePrice.latest_price)
                }
              />
            )}
            <SwitchRow title="chart_countdown" {...switchPropsOf('showCountDown')} />
            <SwitchRow
              title="chart_scale"
              {...switchPropsOf('enableYAxisScale')}
              tip={isScaleNew && <View style={style.badge} />}
            />
            {hasHaptics && <SwitchRow title="chart_vibration" {...switchPropsOf('enableKlineVibration')} />}
            {isFutures && (
              <View style={style.row}>
                <Text style={style.rowTitle}>{st('chart_bar_position')}</Text>
                <View style={style.space} />
                <SettingPositionSwitch
                  value={intervalBarPosition}
                  onChange={(next) => SetAppPreferences('futuresChartsSettingPosition', next)}
                />
              </View>
            )}
          </View>
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16 },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  rowTitle: { flexShrink: 1, ...font.body, color: t.accent },
  space: { flex: 1, minWidth: 12 },
  badge: { width: 6, height: 6, marginStart: 6, borderRadius: 3, backgroundColor: t.error },
}));
