import { TransferType } from '@/base/trade/orderTypes';
import { arbitrageFunds } from '@/bot/change/money/arbitrageFunds';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferDedupeKeyOf, transferFunds } from '@/bot/change/money/transferFunds';
import { offerToComment } from '@/bot/change/publish/offerToComment';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import { additionOf } from './additionOf';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { transferTexts } from './transferTexts';
import { type MoneyFormProps, useMoneyForm } from './useMoneyForm';
import { withdrawalOf } from './withdrawalOf';

const { investment, margin } = TransferType;

/** The sheet with the parts that additions and withdrawals have in common. */
const MoneyFormSheet = (props: MoneyFormProps) => {
  const { order, funds, onDone } = props;
  const form = useMoneyForm(props);
  const { st, type, direction, isAdding, amount, isTyped, coin, leaderTransfer, limits, effects } = form;
  // Texts, rows and input control, which differ between the two directions.
  const { title, header, input, rows, notes, action, doneText, confirm } = isAdding
    ? additionOf(form)
    : withdrawalOf(form);
  // The leader of a copied bot receives a share of withdrawn profit (`leaderAmount`). The user can't withdraw any while it is unknown.
  const isLeaderShareUnknown = effects.leaderAmount?.isNaN() === true;
  /** Stops that the bot would reach with the new investment. */
  const reachedStopNames = effects.reachedStops.map((stop) =>
    st(stop === 'takeProfit' ? 'word_take_profit' : 'running_stop_sl'),
  );
  const send = () => {
    // `failed`: shown if the transfer fails after the server has accepted it.
    const failed = st(transferTexts[type].failed[direction]);
    const transferOptions = {
      confirm: confirm?.(),
      ...trackTransfer({ type, direction, coin, done: doneText, failed }, onDone),
    };
    const transfer = transferFunds(order, funds, { direction, amount }, transferOptions);
    // Leaders can explain the addition to their followers.
    if (type === investment && isAdding) void transfer.then((outcome) => offerToComment(order, outcome));
  };
  return (
    <AmountSheet
      id={order.id}
      // If the leader of a copied bot has just moved money, the title says so, and the first rows show how much.
      title={leaderTransfer?.title ?? title}
      onClose={onDone}
      header={header}
      tabs={funds.hasFixedDirection ? undefined : form.tabs}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: form.setAmount,
        coin,
        decimals: form.decimals,
        min: limits.min,
        max: limits.max,
      }}
      dedupeKey={transferDedupeKeyOf(order, funds, { direction, amount })}
      blockingProblem={isTyped && isLeaderShareUnknown ? st('copy_share_not_told') : undefined}
      // `AmountSheet` only sends what a preview accepts. The server has none for transfers, so any amount within the limits is accepted.
      preview={{
        info: limits.isKnown ? { check_result: true } : undefined,
        error: limits.error,
        isLoading: !limits.isKnown,
      }}
      rows={[...(leaderTransfer?.rows ?? []), ...rows, ...(type === margin ? effects.liquidation : [])]}
      notes={[
        reachedStopNames.length > 0 && {
          text: st('running_resume_stops_reached', { stops: reachedStopNames.join(', ') }),
          isWarning: true,
        },
        ...notes,
      ]}
      link={type === investment ? undefined : transferHistoryLink(order, type, onDone)}
      action={action}
      onSend={send}
    >
      {input}
    </AmountSheet>
  );
};

interface Props extends Omit<MoneyFormProps, 'funds'> {
  /** Margin or profit of an arbitrage bot. Undefined for the investment. */
  of?: 'margin' | 'profit';
}

/** Adds money to a running bot or takes it out. */
const MoneySheet = (props: Props) => {
  const { order, of } = props;
  const funds = of ? arbitrageFunds(order, of) : transferableFundsOf(order);
  return funds && <MoneyFormSheet {...props} funds={funds} />;
};
export default MoneySheet;
