/*
 * Builds the chart settings from three separate stores: the indicator setting, the price type of
 * futures, and the app preferences. There is no draft and no save button: each control passes its
 * change on at once, and the hooks supply the values to show. Which rows appear depends on the
 * kind of pair, on `enableShowOrder` and on whether the device has haptics.
 */
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkRow } from '@/component/row/LinkRow';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { changeFuturePriceType, FuturePrice, futurePriceType } from '@/market/chart/futurePriceType';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { indicatorTitleName } from '@/market/chart/indicators/indicatorNames';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getVelkorSupportedSubIndicator } from '@/market/chart/indicators/subIndicators';
import {
  mainIndicators,
  useChangeIndicators,
} from '@/market/screens/chartSettings/indicator/visibleIndicators';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { hasHaptics } from '@/platform/device/haptics';
import { IndicatorChips } from './IndicatorChips';
import { SettingPositionSwitch } from './SettingPositionSwitch';
import { SettingRow, SwitchRow } from './SettingRow';
import { FuturesMarkSwitches, SpotMarkSwitches, type SwitchKey } from './UserMarkSwitches';
import { useYAxisScaleBadge } from './yAxisScaleBadge';

interface Props {
  /** Undefined for charts without a pair on the exchange: of on-chain tokens, and of prices calculated from two pairs. */
  symbol?: ExchangeSymbol;
  /** The chart can show the user's orders and positions. */
  enableShowOrder: boolean;
  /**
   * Closes the sheet. Also called before a page is opened from here.
   */
  hideAction: () => void;
}

/** Content of the chart settings: indicators, the user's orders and positions, and the axes. */
export const KlineIndicatorSetting = ({ symbol, enableShowOrder, hideAction }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const indicatorSetting = useIndicatorData();
  // Both lists are in the order in which indicators were switched on, and so are the links below.
  // At most two subs fit: with A and B shown, switching on C gives B and C, so the chip of A goes
  // off and its link disappears.
  const { showMains, showSubs } = indicatorSetting;
  // `change` merges its argument into the setting as it was at this render, and passes on the
  // whole. Keys that change together therefore belong in one call, as a second call from the same
  // render would start from the old values.
  const { change, toggleMain, toggleSub } = useChangeIndicators();
  // Used for futures only, but read for all charts, as hooks can't be called conditionally.
  const intervalBarPosition = useAppPreferences('futuresChartsSettingPosition');
  // Not part of the indicator setting, so its switch bypasses `change`. Any value other than
  // `mark_price` shows that switch as off.
  const priceType = useSlice(futurePriceType);
  // `ChartSettingButton` clears the badge when its sheet is hidden, not when it is opened, so the
  // dot beside the switch can still be seen during that visit.
  const isScaleNew = useYAxisScaleBadge();
  // Charts without a pair have the settings of spot charts.
  const isFutures = symbol?.isSpot === false;
  // Binds a switch to one boolean of the indicator setting. For 'showCountDown' it reads
  // `indicatorSetting.showCountDown` and calls `change({ showCountDown: value })`, which leaves
  // the other keys alone.
  const switchPropsOf = (key: SwitchKey) => ({
    value: indicatorSetting[key],
    onChange: (value: boolean) => change({ [key]: value }),
  });
  // The parameter matters: without it, the page is that of the moving average.
  const openIndicator = (indicator: Indicator) => {
    hideAction();
    navigate('IndicatorSettingPage', { indicator });
  };
  // The futures rows don't all depend on `enableShowOrder`: if it is false, a futures pair loses
  // the switches for the user's marks, but keeps the mark price and the position of the bar. The
  // links use the indicator as their key, so an indicator may not be in both lists.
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
            indicators={getVelkorSupportedSubIndicator()}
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
              <SpotMarkSwitches symbol={symbol} switchPropsOf={switchPropsOf} hideAction={hideAction} />
            )}
            {enableShowOrder && isFutures && (
              <FuturesMarkSwitches symbol={symbol} switchPropsOf={switchPropsOf} />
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
              <SettingRow title="chart_bar_position">
                <SettingPositionSwitch
                  value={intervalBarPosition}
                  onChange={(next) => SetAppPreferences('futuresChartsSettingPosition', next)}
                />
              </SettingRow>
            )}
          </View>
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16 },
  badge: { width: 6, height: 6, marginStart: 6, borderRadius: 3, backgroundColor: t.error },
}));
