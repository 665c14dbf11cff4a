/*
 * Lets the user pick a new leverage for a futures grid, previews the result and sends the change.
 * The entered leverage drives everything: once it differs from the grid's, a check is requested,
 * and its reply supplies the margin difference, the liquidation rows, the error at the input and
 * the warnings. The same reply decides whether the button can be pressed. On sending, the amount
 * that the user has read goes along with the leverage, and a callback can ask for confirmation.
 */
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import {
  changeLeverage,
  checkInfoLeverageSettingReason,
  returnedAmountOf,
  useLeverageCheckInfo,
} from '@/bot/change/leverage/changeLeverage';
import { liqBeforeStopLoss } from '@/bot/change/liqBeforeStopLoss';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { confirmLateStopLoss } from '@/bot/screens/change/position/confirmLateStopLoss';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { Notes } from '@/bot/screens/components/Notes';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { reportOutcome } from '@/change/reportOutcome';
import { useSettledValue } from '@/change/useSettledValue';
import { useChoice } from '@/component/form/FormScope';
import { LeverageChoice } from '@/component/form/number/LeverageChoice';
import { ParamsList } from '@/component/row/ParamsList';
import { DefaultMaxLeverage, leverageTiersOf } from '@/futures/pair/leverageTiers';
import { marginFormat } from '@/market/pair/marginFormat';
import { useQuery } from '@/network/query/useQuery';

/** Changes the leverage of a futures grid. The position stays the same, but its margin changes. */
const Leverage = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  // Text, not a number, so the field can be empty. It starts empty if the grid has no leverage or
  // 0.
  const [leverage, setLeverage] = useChoice('leverage', grid.leverage ? String(grid.leverage) : '');
  const tiers = useQuery(leverageTiersOf(order.symbol));
  // `||` also replaces a maximum of 0, so the default applies until the tiers have loaded.
  const max = tiers.data?.maxLeverage || DefaultMaxLeverage;
  // An empty field counts as unchanged, because Number('') is 0. With a grid at 10, "10" and ""
  // give false, and "20" gives true.
  const isChanged = Number(leverage) > 0 && Number(leverage) !== grid.leverage;
  // Passes undefined while there is nothing to compare, so the preview has no leverage to check.
  const preview = useLeverageCheckInfo(order, isChanged ? leverage : undefined);
  const { info } = preview;
  const isLoading = isChanged && preview.isLoading;
  // `isLoading` has to follow the spread of `preview`, to replace the preview's own flag with the
  // one that is false for an unchanged leverage.
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    isLoading,
    titleAfter: st('running_adjust_liquidation'),
  });
  const stops = useStopTexts(order);
  // Margin that returns to the balance. Negative if the new leverage requires more margin.
  const returned = returnedAmountOf(info);
  // Undefined without a preview, when there is no amount on display that the user could have read.
  const returnedText = info && returned.toFixed();
  // `returned` follows the market. If it changes right before the tap, this returns the amount that the user has read.
  const getReadAmount = useSettledValue(returned, { displayedText: returnedText, userInput: leverage });
  // Compares with true because `info` can be missing, and because a rejected change gets the error
  // at the input instead of this warning.
  const isLiquidatedFirst = info?.check_result === true && liqBeforeStopLoss(grid, info);
  // The amount's sign picks the row's title, and its absolute value is displayed: -5 appears as 5
  // under the title for added margin, and so does 0.
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_change_leverage')}
      action={st('bot_change_leverage')}
      isDisabled={!isChanged || !info?.check_result || returned.isNaN()}
      onSend={() =>
        changeLeverage(
          order,
          { leverage, returned: getReadAmount() },
          reportOutcome($st('bot_change_leverage_done', { leverage })),
          // Asks the user if the grid would be liquidated before its stop-loss.
          confirmLateStopLoss,
        )
      }
    >
      <LeverageChoice
        label={st('bot_leverage_title')}
        value={leverage}
        onChange={setLeverage}
        max={max}
        error={info?.check_result === false ? checkInfoLeverageSettingReason(info) : undefined}
      />
      <ParamsList
        data={[
          { title: st('bot_change_leverage_now'), value: `${num(grid.leverage)}x` },
          {
            title: st(returned.greaterThan(0) ? 'bot_change_leverage_returned' : 'bot_change_leverage_added'),
            value:
              info &&
              num(returned.abs(), {
                ...marginFormat(order.quote),
                coin: symbol.quoteDisplay,
              }),
            isLoading,
          },
          ...(stops.hasStopLoss ? [{ title: st('running_stop_sl'), value: stops.sl }] : []),
          ...liquidation,
        ]}
      />
      <Notes
        notes={[
          isChanged && preview.error !== undefined && { text: st('running_check_failed'), isWarning: true },
          isLiquidatedFirst && { text: st('running_liquidation_before_stop'), isWarning: true },
          { text: st('bot_change_leverage_note') },
        ]}
      />
    </ChangeSheet>
  );
};
export default Leverage;
