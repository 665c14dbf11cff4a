import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { hasAveragePrice } from '@/market/screens/coin/chart/userMarks/useSpotMarks';
import { BotSelection, FuturesBotSelection } from './BotSelection';
import { PositionPriceTip } from './PositionPriceTip';
import { SwitchRow } from './SettingRow';

/** Switches that are stored in `IndicatorSetting`. The first three are for futures. */
export type SwitchKey =
  | 'showOrderInfo'
  | 'showPositions'
  | 'trailPosition'
  | 'showSpotManualOrderInfo'
  | 'showSpotBotOrderInfo'
  | 'showSpotPositionsPrice'
  | 'showCountDown'
  | 'enableYAxisScale'
  | 'enableKlineVibration';

type SwitchPropsOf = (key: SwitchKey) => { value: boolean; onChange: (value: boolean) => void };

interface SpotProps {
  /** Undefined for charts without a pair on the exchange. */
  symbol?: ExchangeSymbol;
  switchPropsOf: SwitchPropsOf;
  hideAction: () => void;
}

/** Select which of the user's orders, and whether their average price, appear in a spot chart. */
export const SpotMarkSwitches = ({ symbol, switchPropsOf, hideAction }: SpotProps) => {
  const botOrders = switchPropsOf('showSpotBotOrderInfo');
  const canShowAveragePrice = !symbol || hasAveragePrice(symbol);
  return (
    <>
      <SwitchRow title="chart_own_orders" {...switchPropsOf('showSpotManualOrderInfo')} />
      <SwitchRow title="chart_bot_orders" {...botOrders} />
      {symbol && botOrders.value && <BotSelection symbol={symbol} />}
      {canShowAveragePrice && (
        <SwitchRow
          title="chart_position_price"
          {...switchPropsOf('showSpotPositionsPrice')}
          tip={<PositionPriceTip symbol={symbol ?? {}} hideAction={hideAction} />}
        />
      )}
    </>
  );
};

interface FuturesProps {
  symbol: ExchangeSymbol;
  switchPropsOf: SwitchPropsOf;
}

/** Select which of the user's orders and positions appear in a futures chart. */
export const FuturesMarkSwitches = ({ symbol, switchPropsOf }: FuturesProps) => {
  const positions = switchPropsOf('showPositions');
  // Charts of coin-margined pairs never show orders of bots: see `useFuturesMarks`.
  const canShowBots = !SymbolUtils.isFuturesCMSymbol(symbol);
  return (
    <>
      <SwitchRow title="chart_own_orders" {...switchPropsOf('showOrderInfo')} />
      <SwitchRow title="chart_own_positions" {...positions} />
      {positions.value && <SwitchRow title="chart_trailing_stops" {...switchPropsOf('trailPosition')} />}
      {canShowBots && <FuturesBotSelection symbol={symbol} />}
    </>
  );
};
