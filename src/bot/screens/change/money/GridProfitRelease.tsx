import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { botLockKey, transferOfBot } from '@/bot/change/changeBot';
import {
  canRelease,
  checkProfitLeft,
  extractableProfit,
  releasedAmount,
  releasingGridOf,
  waitingPurchases,
  withdrawableProfits,
} from '@/bot/change/money/extractable';
import { receivedProfit } from '@/bot/copy/amountDueToLeader';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { kindOf } from '@/bot/kinds/kinds';
import { isFollow } from '@/bot/read/follows';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { showGridProfitReleaseAll } from '@/bot/screens/change/openers';
import { MainValue } from '@/bot/screens/components/MainValue';
import { Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { useBusy } from '@/change/busy';
import { StaleNotice } from '@/component/list/StaleNotice';
import { LinkRow } from '@/component/row/LinkRow';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { moveHistory } from './moveHistory';
import { receivedAmountText } from './receivedAmountText';
import { showReleasedProfit } from './showReleasedProfit';
import { trackTransfer } from './trackTransfer';

/** Shows how the balance of a spot grid consists of profit and reserves, and withdraws the profit. */
const GridProfitRelease = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const { quote, baseDisplay, orderType } = order;
  const isBusy = useBusy(botLockKey(order));
  const grid = releasingGridOf(order);
  // Where the leader hides the purchases, only the server knows what they need.
  const isSecret = areRangesHidden(order);
  const buys = useQuery({ ...waitingPurchases(order), refetchInterval: 5000, enabled: !isSecret });
  const releasable = useQuery(withdrawableProfits);
  const allowed = releasable.data;
  const isPossible = canRelease(order);
  const record = allowed?.find(({ orderId }) => orderId === order.id);
  /** The server reserves some of it for fees. */
  const max = allowed && (record?.maxAmount ?? '0');
  const calculate = () => (isSecret ? max : grid && extractableProfit(orderType, grid, buys.data));
  const calculated = isPossible ? calculate() : undefined;
  const profit =
    calculated === undefined || max === undefined
      ? undefined
      : releasedAmount(SafeDecimal.min(calculated, max));
  const inQuote = (value: Numeric | undefined) =>
    value === undefined ? undefined : num(value, { precision: 8, coin: quote });
  /** The leader's share, for copied grids. */
  const leaderShare = record?.shareRatio || (isFollow(order) ? Number.NaN : 0);
  const shared = leaderShare === 0 ? '0' : releasedAmount(new SafeDecimal(orNaN(profit)).times(leaderShare));
  const arriving = receivedAmountText(
    order,
    readableAmount(num, new SafeDecimal(orNaN(profit)).minus(shared), quote),
  );

  const rows: LabelledValue[] = [
    {
      title: st('profit_release_total_title', { coin: quote }),
      // The record still includes the profit that was taken out.
      value: inQuote(grid && new SafeDecimal(grid.latestQuoteAmount).minus(grid.profitWithdrawn)),
    },
    {
      title: st('profit_release_total_buy_order_title'),
      value: inQuote(buys.data),
      isLoading: buys.isLoading,
    },
    ...(kindOf(orderType)?.hasRequiredFunds && grid && buys.data !== undefined
      ? [
          {
            title: st('grid_detail_dialog_advance_balance'),
            value: inQuote(new SafeDecimal(orNaN(grid.quoteNeed)).minus(buys.data)),
          },
        ]
      : []),
    ...(Number(grid?.quoteFeeReserve) || Number(grid?.baseFeeReserve)
      ? [
          {
            title: st('profit_release_total_reserved_fee'),
            value: `${num(grid?.quoteFeeReserve, { coin: quote })}\n${num(grid?.baseFeeReserve, { coin: baseDisplay })}`,
          },
        ]
      : []),
    {
      title: st('profit_release_grid_order_high'),
      value: isSecret ? st('share_grid_prviacy_option') : num(grid?.high, { coin: quote }),
    },
    {
      title: st('profit_release_released_profit'),
      value: inQuote(grid && receivedProfit(order, grid.profitWithdrawn)),
    },
    ...(Number(shared) !== 0 ? [{ title: st('copy_leaders_share'), value: inQuote(shared) }] : []),
  ];

  const release = () => {
    if (profit === undefined) return;
    void transferOfBot(
      order,
      { type: 'profit', direction: 'out', amount: profit, coin: quote },
      {
        limit: checkProfitLeft(order.id, profit),
        ...trackTransfer(
          {
            type: 'profit',
            direction: 'out',
            coin: quote,
            done: st('profit_release_done', { amount: arriving }),
            celebrate: () => showReleasedProfit(order, arriving),
            failed: st('profit_release_failed'),
          },
          onDone,
        ),
      },
    );
  };
  const hasProfit = Number(profit) > 0;
  const nothing = profit === undefined ? 'profit_release_title' : 'profit_release_none';
  // Users can't confirm an unknown share.
  const isShareKnown = !Number.isNaN(Number(shared));
  const failed = [buys, releasable].filter(({ error, data }) => error && data === undefined);
  return (
    <SheetFrame
      title={st('profit_release_title')}
      onClose={onDone}
      actions={[
        {
          text: hasProfit
            ? st('withdraw_profit_button', { amount: readableAmount(num, profit ?? '', quote) })
            : st(nothing),
          onPress: release,
          disabled: !hasProfit || !isShareKnown,
          loading: isBusy,
        },
      ]}
    >
      <VerticalStack>
        <MainValue
          title={st('profit_release_figure')}
          value={profit === undefined ? '--' : num(profit, balanceFormat(profit, quote))}
          coin={quote}
          isGain={hasProfit}
        />
        {failed.length > 0 && (
          <StaleNotice
            isInForm
            text={st('running_check_failed')}
            error={failed[0]?.error}
            onRetry={() => {
              for (const { refetch } of failed) void refetch();
            }}
          />
        )}
        <ParamsList data={rows} />
        <Notes
          notes={[
            hasProfit && !isShareKnown && { text: st('copy_share_unknown'), isWarning: true },
            !isPossible && { text: st('profit_release_paused') },
            { text: st('profit_release_note') },
          ]}
        />
        <LinkRow {...moveHistory(order, 'profit', onDone)} />
        <LinkRow text={st('profit_release_all_link')} onPress={showGridProfitReleaseAll} />
      </VerticalStack>
    </SheetFrame>
  );
};
export default GridProfitRelease;
