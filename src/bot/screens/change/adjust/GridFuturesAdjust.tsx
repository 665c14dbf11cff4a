import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { LeaderRange } from '@/bot/card/BotPresentation';
import { useAdjustParamsCheckInfo } from '@/bot/change/adjust/adjustFuturesGrid';
import { priceRangeErrorText } from '@/bot/change/adjust/futuresRangeProblem';
import { hasAdjustOptions } from '@/bot/change/adjust/rangeOptions';
import { checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { useFeeRate } from '@/bot/grid/feeRate';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { useBotBalance } from '@/bot/orderSize/useBotBalance';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { mergeRange, RangeFields } from '@/bot/screens/components/RangeFields';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AdjustOptionsSheet } from './AdjustOptionsSheet';
import { displayedRangeOf, toTradedRange } from './tradedRange';
import { useAdjustOptions } from './useAdjustOptions';

interface Props extends FuturesGridFormProps {
  /** The leader's new range, which the form then suggests for the user's copy. */
  leaderRange?: LeaderRange;
}

/** Available balance to fund the new range, in the quote coin. `NaN` if unknown. */
const useKnownBalance = (order: ExchangeOrder) => {
  // `true`: the user is signed in, as guests have no bots.
  const { isLoading, quoteAvailable } = useBotBalance(true, order.base, order.quote);
  // This bot is a strategy of the user's own lead bot, which pays for it. Only the server knows the balance of the lead bot.
  const isInLeadBot = order.copy_bot_order_id !== undefined;
  return isLoading || isInLeadBot ? Number.NaN : quoteAvailable;
};

/**
 * Changes the price range of a running futures grid: first the user enters the range, then selects an option to apply it. The form
 * has displayed prices (`typed`), requests have those of the traded pair (`tradedRange`).
 */
const GridFuturesAdjust = ({ order, grid, symbol, displayedPair, leaderRange, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const [typed, setTyped] = useState(() => mergeRange(displayedRangeOf(grid), leaderRange));
  const adjustOptions = useAdjustOptions(order);
  const balance = useKnownBalance(order);
  const fee = useFeeRate(symbol);
  const tradedRange = toTradedRange(typed, { order, grid, symbol });
  const problem = priceRangeErrorText(grid, typed, {
    profitPerGrid:
      tradedRange && fee
        ? profitsPerGrid({ ...tradedRange, count: tradedRange.row, gridType: grid.gridType ?? '' }, fee)
        : undefined,
  });
  // Incomplete ranges have no `problem`, but no `tradedRange` either.
  const validRange = problem ? undefined : tradedRange;
  const preview = useAdjustParamsCheckInfo(
    order,
    // `is_reinvest`: the profit or loss so far becomes part of the investment. The user can decide otherwise in the second step.
    validRange && { ...validRange, type: AdjustParamsType.adjust_params, is_reinvest: true },
  );
  const { info } = preview;
  // The price after the change depends on the option that the user selects next.
  const liquidation = useLiquidationRows({ grid, displayedPair, info });
  const isRejected = info !== undefined && !hasAdjustOptions(info);

  // Second step. If the user has changed the range while its options were loading, they are outdated. Each change creates a new
  // `typed` object.
  if (adjustOptions.loaded?.typed === typed)
    return (
      <AdjustOptionsSheet
        {...{ order, grid, displayedPair, onDone }}
        {...adjustOptions.loaded}
        onBack={adjustOptions.discard}
      />
    );

  const showOptions = () => {
    if (!validRange || !info) return;
    void adjustOptions.load(
      { typed, range: validRange },
      { checkInfo: info, balance: new SafeDecimal(balance).toFixed() },
    );
  };
  const currentRange = displayedRangeOf(grid);
  const isChanged =
    typed.bottom !== currentRange.bottom || typed.top !== currentRange.top || typed.row !== currentRange.row;
  return (
    <SheetFrame
      title={st('running_adjust_title')}
      onClose={onDone}
      actions={[
        {
          text: st('running_adjust_next'),
          onPress: showOptions,
          loading: adjustOptions.isLoading,
          disabled: !info || isRejected,
        },
      ]}
    >
      <VerticalStack>
        <RangeFields
          range={typed}
          onChange={setTyped}
          precision={displayedPair.precision}
          coin={displayedPair.quoteDisplay}
        />
        <TradedPrices
          mode={grid.mode}
          prices={tradedRange ? [tradedRange.top, tradedRange.bottom] : []}
          displayedPair={displayedPair}
        />
        <Notes
          notes={[
            // `problem` is also set while the range is unchanged, as when the form opens. That needs no warning.
            isChanged && problem !== '' && { text: problem, isWarning: true },
            isRejected && {
              text: checkInfoReasonWhenAdjusting({ reason: info?.reason }),
              isWarning: true,
            },
            preview.error !== undefined && { text: st('running_check_failed'), isWarning: true },
          ]}
        />
        <ParamsList
          data={[
            {
              title: st('running_range_now'),
              value: botRangeText(order, num, displayedPair, grid.lowForUI, grid.highForUI),
            },
            { title: st('running_range_row_now'), value: grid.number ? num(grid.number) : undefined },
            currentPriceRow(order, displayedPair, grid.mode),
            ...liquidation,
          ]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};
export default GridFuturesAdjust;
