import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { LeaderRange } from '@/bot/card/BotFace';
import { keptRange, useAdjustParamsCheckInfo } from '@/bot/change/adjust/adjustFuturesGrid';
import {
  type AdjustOption,
  getAdjustParamsOptionsWithNoReset,
  hasWays,
  type Range,
} from '@/bot/change/adjust/rangeOptions';
import { priceRangeErrorText } from '@/bot/change/adjust/rangeProblem';
import { checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { useFeeRate } from '@/bot/grid/questions';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { showErrorToast, toast } from '@/component/toast/toast';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valuedBot } from '@/bot/live/valuedBots';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { currentPriceRow } from '@/bot/screens/pieces/currentPriceRow';
import { Spaced } from '@/bot/screens/pieces/Spaced';
import { Notes } from '@/bot/screens/pieces/Notes';
import { RangeFields, type TypedRange, withWanted } from '@/bot/screens/pieces/RangeFields';
import { botRangeText } from '@/bot/screens/pieces/rangeText';
import { RealPrices } from '@/bot/screens/pieces/RealPrices';
import { useLiquidationRows } from '@/bot/screens/pieces/useLiquidationRows';
import type { FuturesGridFormProps } from '@/bot/screens/change/openBotSheet';
import { AdjustWays } from './AdjustWays';

const textOf = (price?: string | number) => (price ? new SafeDecimal(price).toFixed() : '');

/**
 * What the user has typed, as the pair is traded: the ends of a coin-margined range change places. An end that was left
 * alone stays exactly what it is.
 */
const tradedRange = (
  { bottom, top, row }: TypedRange,
  { order, grid, symbol }: Pick<FuturesGridFormProps, 'order' | 'grid' | 'symbol'>,
): Range | undefined => {
  const { mode, lowForUI, highForUI } = grid;
  const kept = keptRange(order);
  const end = (typed: string, now: string | number | undefined, real: string) =>
    typed === textOf(now) ? real : parseInputPriceToReal(typed, tradedDecimals(symbol), mode);
  const isInverted = mode === GridFuturesMode.coin_m;
  const low = end(bottom, lowForUI, isInverted ? kept.top : kept.bottom);
  const high = end(top, highForUI, isInverted ? kept.bottom : kept.top);
  if (!low || !high || !Number(row)) return undefined;
  return isInverted ? { bottom: high, top: low, row } : { bottom: low, top: high, row };
};

interface Props extends FuturesGridFormProps {
  /** What its leader has now. */
  wanted?: LeaderRange;
}

/** Gives a running futures grid another range: first what is wanted, then the ways to get there. */
const GridFuturesAdjust = ({ order, grid, symbol, shown, wanted, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const [range, setRange] = useState<TypedRange>(() =>
    withWanted(
      { bottom: textOf(grid.lowForUI), top: textOf(grid.highForUI), row: textOf(grid.number) },
      wanted,
    ),
  );
  const [ways, setWays] = useState<{ range: Range; options: AdjustOption[] }>();
  const [isAsking, setAsking] = useState(false);
  const balance = useAvailableBalance(true, order.base, order.quote);

  const fee = useFeeRate(symbol);
  const typed = tradedRange(range, { order, grid, symbol });
  const problem = priceRangeErrorText(grid, range, {
    profitPerGrid:
      typed && fee
        ? profitsPerGrid({ ...typed, count: typed.row, gridType: grid.gridType ?? '' }, fee)
        : undefined,
  });
  const traded = problem ? undefined : typed;
  const check = useAdjustParamsCheckInfo(
    order,
    traded && { ...traded, type: AdjustParamsType.adjust_params, is_reinvest: true },
  );
  const liquidation = useLiquidationRows({ grid, shown, ...check, after: st('running_adjust_liquidation') });
  const isRefused = check.info !== undefined && !hasWays(check.info);

  const showWays = async () => {
    if (!traded || !check.info || isAsking) return;
    setAsking(true);
    try {
      const { resetOptions, noResetOptions } = await getAdjustParamsOptionsWithNoReset({
        ...traded,
        // Its profit belongs to the latest price.
        bot: valuedBot(order.id).read() ?? order,
        checkInfo: check.info,
        balance: new SafeDecimal(balance.isLoading ? Number.NaN : balance.quoteAvailable).toFixed(),
      });
      const options = [...resetOptions.optionInfos, ...(noResetOptions?.optionInfos ?? [])];
      if (options.length) setWays({ range: traded, options });
      else toast(resetOptions.errorMsg);
    } catch (error) {
      showErrorToast(error);
    }
    setAsking(false);
  };

  if (ways)
    return <AdjustWays {...{ order, grid, shown, onDone, ...ways }} onBack={() => setWays(undefined)} />;
  const isTouched =
    range.bottom !== textOf(grid.lowForUI) ||
    range.top !== textOf(grid.highForUI) ||
    range.row !== textOf(grid.number);
  return (
    <SheetFrame
      title={st('running_adjust_title')}
      onClose={onDone}
      actions={[
        {
          text: st('running_adjust_next'),
          onPress: () => void showWays(),
          loading: isAsking,
          disabled: !check.info || isRefused,
        },
      ]}
    >
      <Spaced>
        <RangeFields
          range={range}
          onChange={setRange}
          precision={shown.precision}
          coin={shown.quoteDisplay}
        />
        <RealPrices mode={grid.mode} prices={typed ? [typed.top, typed.bottom] : []} shown={shown} />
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
              value: botRangeText(order, num, shown, grid.lowForUI, grid.highForUI),
            },
            { title: st('running_range_row_now'), value: grid.number ? num(grid.number) : undefined },
            currentPriceRow(order, shown, grid.mode),
            ...liquidation,
          ]}
        />
      </Spaced>
    </SheetFrame>
  );
};
export default GridFuturesAdjust;
