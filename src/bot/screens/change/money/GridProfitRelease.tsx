import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { checkProfitLeft } from '@/bot/change/money/withdrawableProfit';
import { transferOfBot } from '@/bot/change/transferOfBot';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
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
import { receivedAmountText } from './receivedAmountText';
import { showWithdrawnProfit } from './showWithdrawnProfit';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { useGridProfit } from './useGridProfit';

interface BalanceProps {
  order: ExchangeOrder;
  gridProfit: ReturnType<typeof useGridProfit>;
}

/** What the grid has in its quote coin, and what its orders and fees need of that: the rest is the profit. */
const GridBalance = ({ order, gridProfit }: BalanceProps) => {
  const st = useStr();
  const num = useNum();
  const { quote, baseDisplay, orderType } = order;
  const { grid, isRangeHidden, pendingPurchases, leaderAmount } = gridProfit;
  const quoteText = (value: Numeric | undefined) =>
    value === undefined ? undefined : readableAmount(num, value, quote);
  const rows: LabelledValue[] = [
    {
      title: st('profit_release_total_title', { coin: quote }),
      // `latestQuoteAmount` still includes the profit that was withdrawn.
      value: quoteText(grid && new SafeDecimal(grid.latestQuoteAmount).minus(grid.profitWithdrawn)),
    },
    {
      title: st('profit_release_total_buy_order_title'),
      value: quoteText(pendingPurchases.data),
      isLoading: pendingPurchases.isLoading,
    },
    // Reserve for purchases that haven't been placed yet. Only some kinds record the total that their purchases need.
    ...(kindOf(orderType)?.hasRequiredFunds && grid && pendingPurchases.data !== undefined
      ? [
          {
            title: st('grid_detail_dialog_advance_balance'),
            value: quoteText(new SafeDecimal(orNaN(grid.quoteNeed)).minus(pendingPurchases.data)),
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
      // Upper price of the grid's range. The higher it is, the less profit can be withdrawn: the grid may have to buy the coins for its
      // fees at this price, and reserves the money for that. Leaders can hide the range from users who copy the grid.
      title: st('profit_release_grid_order_high'),
      value: isRangeHidden ? st('share_grid_prviacy_option') : num(grid?.high, { coin: quote }),
    },
    {
      // Earlier withdrawals, without the leader's share.
      title: st('profit_release_released_profit'),
      value: quoteText(grid && receivedProfit(order, grid.profitWithdrawn)),
    },
    // Also shown while the leader's share is unknown ("NaN"), with the value "--".
    ...(Number(leaderAmount) !== 0
      ? [{ title: st('copy_leaders_share'), value: quoteText(leaderAmount) }]
      : []),
  ];
  return <ParamsList data={rows} />;
};

/**
 * Withdraws the profit of a spot grid, and shows which part of the grid's balance is reserved for its orders. If the user has
 * copied the grid from a leader, the leader gets a share of the profit (`leaderAmount`).
 */
const GridProfitRelease = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const { quote } = order;
  const isBusy = useBusy(botLockKey(order));
  const gridProfit = useGridProfit(order);
  const { pendingPurchases, withdrawable, canWithdraw, profit, leaderAmount } = gridProfit;
  const receivedText = receivedAmountText(
    order,
    readableAmount(num, new SafeDecimal(orNaN(profit)).minus(leaderAmount), quote),
  );

  const withdraw = () => {
    if (profit === undefined) return;
    void transferOfBot(
      order,
      { type: 'profit', direction: 'out', amount: profit, coin: quote },
      {
        limit: checkProfitLeft(order.id, profit),
        ...trackTransfer(
          // `type`, `direction` and `coin` select the error texts.
          {
            type: 'profit',
            direction: 'out',
            coin: quote,
            done: st('bot_money_taken', { amount: receivedText }),
            celebrate: () => showWithdrawnProfit(order, receivedText),
            failed: st('bot_money_take_failed'),
          },
          onDone,
        ),
      },
    );
  };
  // `profit` is undefined while it is unknown, and for paused grids (`!canWithdraw`). The button is disabled then.
  const hasProfit = Number(profit) > 0;
  // Title of the disabled button, which only says that there is no profit if that is known.
  const noProfitText = profit === undefined ? 'redeem_grid_profit' : 'profit_release_none';
  // While the leader's share is unknown, the button is disabled, as the user wouldn't know how much of the profit they receive.
  const isLeaderAmountKnown = !Number.isNaN(Number(leaderAmount));
  const failedQueries = [pendingPurchases, withdrawable].filter(
    ({ error, data }) => error && data === undefined,
  );
  return (
    <SheetFrame
      title={st('redeem_grid_profit')}
      onClose={onDone}
      actions={[
        {
          text: hasProfit
            ? st('margin_setting_reduce_button', { amount: readableAmount(num, profit ?? '', quote) })
            : st(noProfitText),
          onPress: withdraw,
          disabled: !hasProfit || !isLeaderAmountKnown,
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
        {failedQueries.length > 0 && (
          <StaleNotice
            withoutMargins
            error={failedQueries[0]?.error}
            onRetry={() => {
              for (const { refetch } of failedQueries) void refetch();
            }}
          />
        )}
        <GridBalance {...{ order, gridProfit }} />
        <Notes
          notes={[
            hasProfit && !isLeaderAmountKnown && { text: st('copy_share_not_told'), isWarning: true },
            !canWithdraw && { text: st('profit_release_paused') },
          ]}
        />
        <LinkRow {...transferHistoryLink(order, 'profit', onDone)} />
        <LinkRow text={st('profit_release_all_link')} onPress={showGridProfitReleaseAll} />
      </VerticalStack>
    </SheetFrame>
  );
};
export default GridProfitRelease;
