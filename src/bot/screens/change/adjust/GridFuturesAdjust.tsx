import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { LeaderRange } from '@/bot/card/BotPresentation';
import { currentRangeOf, useAdjustParamsCheckInfo } from '@/bot/change/adjust/adjustFuturesGrid';
import { priceRangeErrorText } from '@/bot/change/adjust/futuresRangeProblem';
import {
  type AdjustOption,
  getAdjustParamsOptionsWithNoReset,
  hasAdjustOptions,
  type Range,
} from '@/bot/change/adjust/rangeOptions';
import { checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { useFeeRate } from '@/bot/grid/gridQueries';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { FuturesGridFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { mergeRange, RangeFields, type TypedRange } from '@/bot/screens/components/RangeFields';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { showErrorToast, toast } from '@/component/toast/toast';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { AdjustWays } from './AdjustWays';

const textOf = (price?: string | number) => (price ? new SafeDecimal(price).toFixed() : '');

/** Current range in displayed prices. */
const shownRange = ({ lowForUI, highForUI, number }: FuturesGridFormProps['grid']): TypedRange => ({
  bottom: textOf(lowForUI),
  top: textOf(highForUI),
  row: textOf(number),
});

/**
 * Converts a typed range into prices of the traded pair, which swaps the limits of coin-margined grids. Unchanged limits keep
 * their exact values.
 */
const realRange = (
  typed: TypedRange,
  { order, grid, symbol }: Pick<FuturesGridFormProps, 'order' | 'grid' | 'symbol'>,
): Range | undefined => {
  const { mode } = grid;
  const shown = shownRange(grid);
  const real = currentRangeOf(order);
  const toReal = (price: string) => parseInputPriceToReal(price, tradedDecimals(symbol), mode);
  const isInverted = mode === GridFuturesMode.coin_m;
  const [realOfBottom, realOfTop] = isInverted ? [real.top, real.bottom] : [real.bottom, real.top];
  const low = typed.bottom === shown.bottom ? realOfBottom : toReal(typed.bottom);
  const high = typed.top === shown.top ? realOfTop : toReal(typed.top);
  const { row } = typed;
  if (!low || !high || !Number(row)) return undefined;
  return isInverted ? { bottom: high, top: low, row } : { bottom: low, top: high, row };
};

interface Props extends FuturesGridFormProps {
  /** Current range of the leader. */
  wanted?: LeaderRange;
}

/** Changes the range of a running futures grid: first the user enters the range, then selects an option to apply it. */
const GridFuturesAdjust = ({ order, grid, symbol, displayedPair, wanted, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const [typed, setTyped] = useState(() => mergeRange(shownRange(grid), wanted));
  const [ways, setWays] = useState<{ typed: TypedRange; range: Range; options: AdjustOption[] }>();
  const [isLoadingOptions, setLoadingOptions] = useState(false);
  const balance = useAvailableBalance(true, order.base, order.quote);

  const fee = useFeeRate(symbol);
  const real = realRange(typed, { order, grid, symbol });
  const problem = priceRangeErrorText(grid, typed, {
    profitPerGrid:
      real && fee
        ? profitsPerGrid({ ...real, count: real.row, gridType: grid.gridType ?? '' }, fee)
        : undefined,
  });
  const validRange = problem ? undefined : real;
  const check = useAdjustParamsCheckInfo(
    order,
    validRange && { ...validRange, type: AdjustParamsType.adjust_params, is_reinvest: true },
  );
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...check,
    after: st('running_adjust_liquidation'),
  });
  const isRefused = check.info !== undefined && !hasAdjustOptions(check.info);

  const showWays = async () => {
    if (!validRange || !check.info || isLoadingOptions) return;
    setLoadingOptions(true);
    try {
      const { resetOptions, noResetOptions } = await getAdjustParamsOptionsWithNoReset({
        ...validRange,
        // Includes the profit at the latest price.
        bot: botWithProfit(order.id).read() ?? order,
        checkInfo: check.info,
        balance: new SafeDecimal(balance.isLoading ? Number.NaN : balance.quoteAvailable).toFixed(),
      });
      const options = [...resetOptions.optionInfos, ...(noResetOptions?.optionInfos ?? [])];
      if (options.length) setWays({ typed, range: validRange, options });
      else toast(resetOptions.errorMsg);
    } catch (error) {
      showErrorToast(error);
    }
    setLoadingOptions(false);
  };

  // If the range was changed while its options were loading, they are outdated.
  if (ways?.typed === typed) {
    const { range, options } = ways;
    return (
      <AdjustWays
        {...{ order, grid, displayedPair, typed, range, options, onDone }}
        onBack={() => setWays(undefined)}
      />
    );
  }
  const now = shownRange(grid);
  const isTouched = typed.bottom !== now.bottom || typed.top !== now.top || typed.row !== now.row;
  return (
    <SheetFrame
      title={st('running_adjust_title')}
      onClose={onDone}
      actions={[
        {
          text: st('running_adjust_next'),
          onPress: () => void showWays(),
          loading: isLoadingOptions,
          disabled: !check.info || isRefused,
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
          prices={real ? [real.top, real.bottom] : []}
          displayedPair={displayedPair}
        />
        <Notes
          notes={[
            isTouched && problem !== '' && { text: problem, isWarning: true },
            isRefused && {
              text: checkInfoReasonWhenAdjusting({ reason: check.info?.reason }),
              isWarning: true,
            },
            check.error !== undefined && { text: st('running_check_failed'), isWarning: true },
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
