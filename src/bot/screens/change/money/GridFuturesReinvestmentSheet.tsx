import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { useAdjustParamsCheckInfo } from '@/bot/change/adjust/adjustFuturesGrid';
import { botLockKey } from '@/bot/change/changeBot';
import {
  commitReinvestment,
  getCommitReinvestApiParams,
  ReinvestFailReason,
  reinvestRiskOf,
} from '@/bot/change/money/reinvest';
import { checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import { previewKeyOf } from '@/bot/change/useChangePreview';
import { dueToLeaderAtClosing } from '@/bot/copy/amountDueToLeader';
import { readableFee } from '@/bot/detail/records/readableAmounts';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { isFollow } from '@/bot/read/follows';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { MainValue } from '@/bot/screens/components/MainValue';
import { Notes } from '@/bot/screens/components/Notes';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { useBusy } from '@/change/busy';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { coinName } from '@/market/pair/coinName';
import { marginFormat } from '@/market/pair/marginFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';

/**
 * Reinvests the profit of a futures grid without changing its range. With the higher investment, the stop-loss could close the grid
 * at once, or come too late to prevent a liquidation. The first attempt then invests nothing, and the sheet explains the risk. If
 * the user tries again, the stop-loss is removed first.
 */
const GridFuturesReinvestmentSheet = ({ order, grid, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  /** The first attempt has found such a risk. */
  const [wasRisky, setRisky] = useState(false);
  const isBusy = useBusy(botLockKey(order));
  const preview = useAdjustParamsCheckInfo(order, getCommitReinvestApiParams(order));
  const { info, isLoading } = preview;
  /** Estimates for a rejected change are meaningless. */
  const estimate = info?.check_result ? info : undefined;
  /** The risk now, as it can end when the price changes. */
  const risk = wasRisky && estimate ? reinvestRiskOf(grid, estimate) : null;
  const stops = useStopTexts(order);
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    info: estimate,
    titleAfter: st('running_reinvest_liquidation'),
  });
  const moneyFormat = { ...marginFormat(order.quote), coin: coinName(order.quote) };
  // The whole profit is invested, so the leader gets everything that is due. It depends on the price.
  const liveBot = useBotWithProfit(order.id) ?? order;
  const leaderAmount = isFollow(order) ? dueToLeaderAtClosing(liveBot) : 0;
  const investment = new SafeDecimal(grid.quote_investment);
  const investmentAfter = estimate?.quote_investment_after;

  const reinvest = async () => {
    const removesStopLoss = risk !== null;
    const outcome = await commitReinvestment(order, removesStopLoss);
    // `commitReinvestment` has shown a notice about the unknown outcome.
    if (outcome.status === 'unknown') onDone();
    if (outcome.status !== 'accepted') return;
    const { failReason, reinvestmentInfo } = outcome.reply;
    if (failReason === null) {
      // An earlier request that succeeded has its own toast.
      if (!outcome.isEarlier) toast($st('running_reinvest_done'));
      onDone();
    } else if (failReason === ReinvestFailReason.PRE_CHECK_FAIL) toast(reinvestmentInfo.rejectionText);
    else {
      setRisky(true);
      // The displayed preview can be older than the one that found the risk.
      void queries.refresh(previewKeyOf(order.id));
    }
  };
  return (
    <SheetFrame
      title={st('running_reinvest_title')}
      onClose={onDone}
      actions={[
        {
          text: st(risk ? 'running_reinvest_clear_button' : 'running_reinvest_button'),
          onPress: () => void reinvest(),
          loading: isBusy,
          disabled: !info?.check_result,
        },
      ]}
    >
      <VerticalStack>
        <MainValue
          title={st('grid_futures_reinvest_modal_reinvest_after')}
          value={investmentAfter ? num(investmentAfter, marginFormat(order.quote)) : '--'}
          coin={coinName(order.quote)}
        />
        <ParamsList
          data={[
            { title: st('bot_money_now'), value: num(investment, moneyFormat) },
            {
              title: st('running_reinvest_profit'),
              value:
                investmentAfter &&
                num(new SafeDecimal(investmentAfter).minus(investment), { ...moneyFormat, sign: 'always' }),
              isLoading,
            },
            ...(leaderAmount === 0
              ? []
              : [
                  {
                    title: st('copy_leaders_share'),
                    value:
                      leaderAmount === undefined ? undefined : readableFee(num, leaderAmount, order.quote),
                  },
                ]),
            { title: st('running_stop_sl'), value: stops.sl },
            ...liquidation,
          ]}
        />
        <Notes
          notes={[
            info?.check_result === false && {
              text: checkInfoReasonWhenAdjusting({ reason: info.reason, isOnlyReinvest: true }),
              isWarning: true,
            },
            preview.error !== undefined && { text: st('running_check_failed'), isWarning: true },
            risk === ReinvestFailReason.STOP_LOSS_RISK && {
              text: st('running_reinvest_stop_reached'),
              isWarning: true,
            },
            risk === ReinvestFailReason.LIQ_ADVERSELY && {
              text: st('running_liquidation_before_stop'),
              isWarning: true,
            },
            // An addition to the investment that waits for its price.
            grid.invest_in_triggers.length > 0 && { text: st('running_cancels_addition') },
          ]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};
export default GridFuturesReinvestmentSheet;
