/*
 * Changes the leverage of a futures grid once the server has checked the new value. The typed
 * leverage goes into the check, and its result feeds the error at the field, the money that is
 * added or returned, the liquidation rows and the button. A value equal to the current leverage
 * isn't checked, and only one that passed the check can be sent. The sheet closes when the change
 * is accepted and otherwise stays open with the typed value.
 */
import { useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { $st as textNow } from '@/base/texts/translate';
import { botInWork } from '@/bot/futuresGrid/changeBot';
import {
  changeLeverage,
  checkInfoLeverageSettingReason,
  useLeverageCheckInfo,
} from '@/bot/futuresGrid/position/leverage';
import { isLiquidatedBeforeStop, shownLiquidation } from '@/bot/futuresGrid/position/shownLiquidation';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { LeverageSelectInput } from '@/component/form/LeverageSelectInput';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { DefaultMaxLeverage, leverageTiersOf } from '@/futures/pair/leverageTiers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { Figures } from '../running/pieces/Figures';
import { Matter } from '../running/pieces/Matter';
import { Notes } from '../running/pieces/Notes';
import type { FuturesGridFormProps } from '../running/pieces/openBotSheet';
import { useLiquidationRows } from '../running/pieces/useLiquidationRows';
import { useStopTexts } from '../running/stops/useStopTexts';

/** Another leverage for a futures grid: its position stays, and the money under it grows or shrinks. */
const Leverage = ({ order, grid, symbol, shown, onDone }: FuturesGridFormProps) => {
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(botInWork(order));
  // Starts as the current leverage, so at first there is no change, no check and a disabled
  // button.
  const [leverage, setLeverage] = useState(() => String(grid.leverage));
  // Until the tiers have loaded, the field is limited by `DefaultMaxLeverage`.
  const tiers = useQuery(leverageTiersOf(order.symbol));
  // Compared as numbers: for a current leverage of 5, both "5" and "5.0" count as unchanged. An
  // empty field gives 0 and other text gives NaN, and both fail the first condition.
  const isChanged = Number(leverage) > 0 && Number(leverage) !== grid.leverage;
  const check = useLeverageCheckInfo(order, isChanged ? leverage : undefined);
  const { info } = check;
  // Without a change there is nothing to wait for, so the loading state of the check doesn't count
  // then.
  const isLoading = isChanged && check.isLoading;
  // `isLoading` has to come after `...check`, which contains a field of the same name that must be
  // replaced here.
  const liquidation = useLiquidationRows({
    grid,
    shown,
    ...check,
    isLoading,
    after: $st('bot_change_leverage_liquidation'),
  });
  const stops = useStopTexts(order);
  // The sign gives the direction and the row shows the absolute value: -12.5 appears as 12.5
  // returned, and 12.5 as 12.5 added.
  const moved = new SafeDecimal(info?.delta_quote_investment);
  // Only worked out for an accepted check, since a rejected change has no liquidation price worth
  // comparing with the stop. It adds a warning but doesn't disable the button.
  const isLost =
    info?.check_result === true &&
    isLiquidatedBeforeStop(
      grid,
      shownLiquidation(
        grid,
        info.estimate_liquidation_price_up_after,
        info.estimate_liquidation_price_down_after,
      ),
    );
  const send = async () => {
    const { end } = await changeLeverage(
      order,
      leverage,
      tellEnd(textNow('bot_change_leverage_done', { leverage })),
    );
    // After any other end the sheet stays, so that the user can try again or choose another value.
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={$st('bot_change_leverage')}
      onClose={onDone}
      actions={[
        {
          text: $st('bot_change_leverage_button'),
          onPress: () => void send(),
          loading: isBusy,
          disabled: !isChanged || !info?.check_result,
        },
      ]}
    >
      <Matter>
        <LeverageSelectInput
          label={$st('bot_change_leverage_field')}
          value={leverage}
          onTextChanged={setLeverage}
          max={tiers.data?.maxLeverage || DefaultMaxLeverage}
          error={info?.check_result === false ? checkInfoLeverageSettingReason(info) : undefined}
        />
        <Figures
          rows={[
            { title: $st('bot_change_leverage_now'), value: `${$num(grid.leverage)}x` },
            {
              title: $st(moved.isNegative() ? 'bot_change_leverage_returned' : 'bot_change_leverage_added'),
              value: info && $num(moved.abs(), { precision: 4, coin: symbol.quoteDisplay }),
              isLoading,
            },
            ...(stops.isSet ? [{ title: $st('running_stop_sl'), value: stops.sl }] : []),
            ...liquidation,
          ]}
        />
        <Notes
          notes={[
            isChanged && check.error !== undefined && { text: $st('running_check_failed'), isWarning: true },
            isLost && { text: $st('running_liquidation_before_stop'), isWarning: true },
            { text: $st('bot_change_leverage_note') },
          ]}
        />
      </Matter>
    </SheetFrame>
  );
};
export default Leverage;
