import { useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { dataOf } from '@/bot/card/life';
import type { BotFormProps } from '@/bot/create/BotKind';
import { fractionOf, typedNumber, typedPercent } from '@/bot/create/typed';
import { feesProblem } from '@/bot/feesProblem';
import { latestPrice } from '@/bot/latestPrice';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/priceChecks';
import { useFeeRate } from '@/bot/grid/questions';
import { getConditionDirection } from '@/bot/grid/request';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { useLeastInvestment } from '@/bot/orderSize/leastInvestment';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { PriceInput } from '@/market/views/pair/PairInputs';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { Figures } from '../../pieces/Figures';
import { Advanced } from '../pieces/Advanced';
import { FieldProblem } from '../pieces/FieldProblem';
import { FormFrame } from '../pieces/FormFrame';
import { FormRange } from '../pieces/FormRange';
import { CheckedInvestField } from '../pieces/InvestField';
import { checkInvest } from '../pieces/investProblem';
import { useFirstPrice } from '../pieces/useFirstPrice';
import { noStop } from './gridDraft';
import { GridStops } from './GridStops';
import { gridRows, noStopNote, rangeNote } from './gridSummary';
import { useInfinityProposal } from './useInfinityProposal';

/** What each grid of a proposed infinity grid earns: more on leveraged tokens. */
export const GetIGAIProfitPerGrid = ({ isLeverage }: { isLeverage?: boolean }): number =>
  isLeverage ? 0.01 : 0.006;

const proposedFor = (symbol: BotFormProps['symbol']) => String(GetIGAIProfitPerGrid(symbol));

interface InfinityGrid {
  bottom: string;
  /** A fraction. */
  profitPerGrid: string;
  invest: string;
  trigger: string;
  takeProfit: typeof noStop;
  stopLoss: typeof noStop;
}

const requestOf = (grid: InfinityGrid & { price?: Numeric }, { base, quote }: BotFormProps['symbol']) => ({
  type: ExchangeOrderType.ig,
  base,
  quote,
  bottom: grid.bottom,
  profit_per_grid: grid.profitPerGrid,
  earn_coin: quote,
  trend: GridFuturesTrend.long,
  base_total_investment: '0',
  quote_total_investment: grid.invest,
  condition: grid.trigger,
  condition_direction: getConditionDirection(grid.trigger, grid.price),
  profit_stop: grid.takeProfit.level,
  loss_stop: grid.stopLoss.level,
});

/** A new form, which begins with the settings of a bot that is created again. */
const typedOf = (order?: ExchangeOrder) => {
  const grid = order?.exchangeIGOrder;
  return {
    bottom: typedNumber(grid?.low),
    percent: order ? typedPercent(dataOf(order).profit_per_grid) : '',
    invest: '',
    trigger: grid?.isConditionAndNotTriggered ? typedNumber(grid.condition) : '',
    takeProfit: { ...noStop, level: typedNumber(grid?.trailing) },
    stopLoss: { ...noStop, level: typedNumber(grid?.stop) },
  };
};

/** A grid without an upper end, as the exchange proposes it or as the user wants it. */
export default function InfinityGridForm({ symbol, funds, seed, start }: BotFormProps) {
  const { $st, $num } = useTranslators();
  const [isOwn, setOwn] = useState(seed !== undefined);
  const [typed, setTyped] = useState(() => typedOf(seed?.order));
  const change = (part: Partial<typeof typed>) => setTyped((last) => ({ ...last, ...part }));
  const { bottom: advised } = useInfinityProposal(symbol);
  useFirstPrice(symbol);

  const proposed = proposedFor(symbol);
  const { percent, ...rest } = typed;
  const grid: InfinityGrid = {
    ...rest,
    bottom: isOwn ? typed.bottom : (advised ?? ''),
    profitPerGrid: isOwn ? percent && fractionOf(percent) : proposed,
  };
  const isFilled = isPositive(grid.bottom) && isPositive(grid.profitPerGrid);
  const precision = moneyDecimals(symbol);
  const { least } = useLeastInvestment(
    ExchangeOrderType.ig,
    isFilled ? requestOf({ ...grid, invest: '' }, symbol) : undefined,
    precision,
  );
  const coin = symbol.quoteDisplay;
  const [isPressed, setPressed] = useState(false);
  const fee = useFeeRate(symbol);
  const lossProblem = isOwn && fee && isPositive(percent) ? feesProblem(percent, fee) : undefined;
  const money = { least, coin, precision };
  const create = () => {
    setPressed(true);
    return start({
      typed: grid,
      now: { price: latestPrice(symbol), available: funds?.quote, fee },
      build: (chosen) => {
        if (!isPositive(chosen.bottom)) throw invalidForm($st('grid_create_no_bottom'));
        if (!isPositive(chosen.profitPerGrid)) throw invalidForm($st('grid_create_no_profit'));
        const loss = feesProblem(new SafeDecimal(chosen.profitPerGrid).times(100), chosen.fee);
        if (loss) throw invalidForm(loss);
        if (!isPositive(chosen.price)) throw invalidForm($st('grid_error_no_price'));
        const { invest, available, trigger, takeProfit, stopLoss } = chosen;
        checkInvest(invest, { ...money, available });
        // The price has moved since they were set: one that it has passed would end the bot at once.
        const wrongStop = checkTakeProfitAndStopLostForRunningOrder({
          trend: GridFuturesTrend.long,
          currentPrice: isPositive(trigger) ? trigger : chosen.price,
          takeProfit: takeProfit.level,
          stopLoss: stopLoss.level,
        });
        if (wrongStop) throw invalidForm(wrongStop);
        return { gridProParam: requestOf(chosen, symbol), ...(!isOwn && { copyType: 'ai' }) };
      },
      summary: (request, { price, trigger }) => ({
        rows: gridRows(request, symbol),
        notes: [
          rangeNote({ ...grid, top: '', triggerPrice: trigger, currentPrice: price ?? '' }),
          ...noStopNote(request),
        ],
      }),
    });
  };
  return (
    <FormFrame onPress={create} isWaiting={!isOwn && !advised}>
      <FormRange symbol={symbol} grids={[{ bottom: grid.bottom }]} days={30} isTyped={isOwn} />
      <SliderTopBar
        items={[{ title: $st('grid_create_proposed') }, { title: $st('grid_create_own') }]}
        index={isOwn ? 1 : 0}
        onSelected={(index) => {
          setOwn(index === 1);
          if (index === 1 && !typed.bottom)
            change({ bottom: advised ?? '', percent: typedPercent(proposed) });
        }}
      />
      {isOwn ? (
        <>
          <PriceInput
            symbol={symbol}
            label={$st('running_range_bottom')}
            value={typed.bottom}
            onTextChanged={(bottom) => change({ bottom })}
          />
          <TradeInputV2
            label={$st('grid_create_profit')}
            value={percent}
            onTextChanged={(text) => change({ percent: text })}
            precision={2}
            maxValue={100}
            suffix="%"
            isWrong={lossProblem !== undefined}
          />
          <FieldProblem text={lossProblem} />
        </>
      ) : (
        <Figures
          rows={[
            { title: $st('grid_create_profit'), value: $num(proposed, { style: 'percent', precision: 2 }) },
          ]}
        />
      )}
      <CheckedInvestField
        value={typed.invest}
        onChange={(invest) => change({ invest })}
        {...money}
        available={funds?.quote}
        isPressed={isPressed}
      />
      <Advanced isSet={[typed.trigger, typed.takeProfit.level, typed.stopLoss.level].some(Boolean)}>
        <PriceInput
          symbol={symbol}
          label={$st('trade_conditional')}
          value={typed.trigger}
          onTextChanged={(trigger) => change({ trigger })}
        />
        <GridStops
          symbol={symbol}
          grid={{ trend: GridFuturesTrend.long, trigger: typed.trigger, bottom: grid.bottom, top: '' }}
          value={typed}
          onChange={change}
        />
      </Advanced>
    </FormFrame>
  );
}
