import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import { canPayOutDollars } from '@/bot/futuresGrid/orderMode';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import type { StopSubject } from '@/bot/screens/components/stops/stopProblem';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { GridSlippageRow } from '@/bot/screens/create/components/GridSlippageRow';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { GridSettingGridTypeItem } from '@/bot/screens/create/grid/GridAdvanced';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import type { FuturesGridDraft } from './futuresDraft';
import { isHedging, tradedTrendOf } from './futuresGridRequest';
import { FuturesStops } from './FuturesStops';

interface Props {
  draft: FuturesGridDraft;
  change: (part: Partial<FuturesGridDraft>) => void;
  /** The traded pair, and the displayed one. */
  symbol: ExchangeSymbol;
  displayedPair: ExchangeSymbol;
  /** Displayed direction. Coin-margined pairs are traded in the opposite one. */
  trend: GridFuturesTrend;
  /** Shows a switch that lets the range follow the price. */
  hasMovingSwitch: boolean;
  /** Returns the current state of the form to validate stops against. */
  subject: () => Omit<StopSubject, 'side'>;
  /** Error text if a stop doesn't fit the trigger price. */
  stopProblem?: string;
}

/** Optional settings of a futures grid. */
export const FuturesGridAdvanced = (props: Props) => {
  const { draft, change, symbol, displayedPair, trend, hasMovingSwitch, subject, stopProblem } = props;
  const st = useStr();
  const { takeProfit, stopLoss, trigger, extraMargin, slippage = '' } = draft;
  const isMoving = hasMovingSwitch && draft.isMoving;
  // `isSet` keeps the section open. List each new setting there, so that one that will be sent is never hidden.
  return (
    <AdvancedSettings isSet={[takeProfit, stopLoss, trigger, extraMargin, slippage, isMoving].some(Boolean)}>
      {draft.isCustom && (
        // Suggested ranges come with their own spacing of levels.
        <GridSettingGridTypeItem gridType={draft.gridType} setGridType={(gridType) => change({ gridType })} />
      )}
      <PriceInput
        symbol={displayedPair}
        label={st('trade_conditional')}
        value={trigger}
        onTextChanged={(text) => change({ trigger: text })}
      />
      {!isHedging(draft) && (
        <TradeInputV2
          // Not for hedging grids: their short position matches the coins held, and needs no additional margin.
          label={st('grid_futures_dynamic_margin')}
          value={extraMargin}
          onTextChanged={(text) => change({ extraMargin: text })}
          precision={investmentDecimals(symbol)}
          suffix={symbol.quoteDisplay}
        />
      )}
      {hasMovingSwitch && (
        <SwitchRow
          title={st(trend === 'short' ? 'futures_grid_moving_down' : 'futures_grid_moving')}
          value={draft.isMoving}
          onChange={(isOn) => change({ isMoving: isOn })}
        />
      )}
      <View>
        <GridSlippageRow
          {...{ symbol, slippage }}
          // Direction of the traded pair, unlike `trend`.
          trend={tradedTrendOf(draft, symbol)}
          onChange={(next) => change({ slippage: next })}
        />
        <FuturesStops
          value={draft}
          onChange={change}
          {...{ subject, trend, displayedPair }}
          pair={symbol}
          coin={symbol.quoteDisplay}
          offersDollars={canPayOutDollars(symbol.quote)}
        />
        <FieldProblem text={stopProblem} />
      </View>
    </AdvancedSettings>
  );
};
