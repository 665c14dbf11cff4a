import { useState } from 'react';
import { useVipLevel } from '@/account/vip/levels';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { useTradeConfig } from '@/base/trade/tradeConfig';
import type { LeaderRange } from '@/bot/card/BotPresentation';
import { isTrading } from '@/bot/card/botState';
import { adjustSpotGrid } from '@/bot/change/adjust/adjustSpotGrid';
import { spotRangeProblem } from '@/bot/change/adjust/spotRangeProblem';
import { queryGridV3MaxCount } from '@/bot/grid/allowedCount';
import { useFeeRate } from '@/bot/grid/feeRate';
import { rangeFormOf, runningGridOf, type SpotGrid } from '@/bot/grid/runningGrid';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { mergeRange, RangeFields, type TypedRange } from '@/bot/screens/components/RangeFields';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { confirmFarPrice } from '@/bot/screens/create/confirmFarPrice';
import { reportOutcome } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { latestPrice, useLatestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { confirmAdjustment } from './confirmAdjustment';

/** Empty for `NaN`: a copy's record has no range if its leader hides the settings. */
const textOf = (value: number) => (value ? new SafeDecimal(value).toFixed() : '');
const rangeOf = ({ low, high, number }: SpotGrid): TypedRange => ({
  bottom: textOf(low),
  top: textOf(high),
  row: textOf(number),
});

interface Props extends BotFormProps {
  /** Current range of the leader, with which the form opens instead of the bot's own. */
  leaderRange?: LeaderRange;
}

const AdjustForm = ({ order, grid, leaderRange, onDone }: Props & { grid: SpotGrid }) => {
  const st = useStr();
  const num = useNum();
  const [range, setRange] = useState(() => mergeRange(rangeOf(grid), leaderRange));
  const symbol = useSymbolWithDefault(order.symbol);
  const fee = useFeeRate(symbol);
  const currentPrice = useLatestPrice(order);
  const { current: vipLevel } = useVipLevel();
  const coin = symbol.quoteDisplay;
  const formAt = (price: string) => rangeFormOf(order, grid, symbol, range, price, fee);
  const maxLevels = queryGridV3MaxCount(vipLevel, 'grid', useTradeConfig(), order.orderType);
  const problem = spotRangeProblem(formAt(currentPrice ?? '0'), grid, maxLevels);
  // The current range is invalid, too, as nothing would change. That only disables the button, without a message.
  const isChanged = JSON.stringify(range) !== JSON.stringify(rangeOf(grid));
  const adjust = () =>
    adjustSpotGrid(
      order,
      // Called again before sending, to check that the price hasn't changed much while the user was confirming.
      () => formAt(latestPrice(order) ?? '0'),
      grid,
      {
        askPrice: (warning) => confirmFarPrice(warning, num(latestPrice(order), { coin })),
        confirm: (plan) => confirmAdjustment(plan, grid, isTrading(order)),
      },
      reportOutcome($st('trade_changed_success')),
    );
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('running_adjust_title')}
      action={st('running_adjust_next')}
      isDisabled={problem !== undefined || !currentPrice}
      onSend={adjust}
    >
      <RangeFields range={range} onChange={setRange} precision={symbol.precision} coin={coin} />
      <Notes notes={[isChanged && problem !== undefined && { text: problem, isWarning: true }]} />
      <ParamsList
        data={[
          {
            title: st('running_range_now'),
            value: botRangeText(order, num, symbol, grid.low, grid.high),
          },
          { title: st('running_range_row_now'), value: grid.number ? num(grid.number) : undefined },
          currentPriceRow(order, symbol),
        ]}
      />
    </ChangeSheet>
  );
};

/**
 * Sheet for changing the price range of a running spot grid, and the number of price levels at which it trades. "AP": adjust
 * parameters.
 */
const GridAPTrading = ({ order, ...props }: Props) => {
  const grid = runningGridOf(order);
  return grid && <AdjustForm {...{ order, grid }} {...props} />;
};
export default GridAPTrading;
