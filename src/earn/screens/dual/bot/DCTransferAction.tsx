/*
 * Sheet for moving money into or out of a bot. The outer component passes only the bot's ID to
 * `BotForm`, which loads the record, checks that the action is allowed and hands the bot to the
 * inner form. That form loads the limits for the direction, checks the typed amount against them
 * and sends the transfer. Both directions share this path and differ in their texts, the balance
 * check and the hint.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBusy } from '@/change/busy';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { TransferDirection } from '@/earn/dual/bot/autoRequests';
import { botLockKey } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { currentRoundEnd } from '@/earn/dual/bot/roundEnd';
import { botTransferDedupeKeyOf, transferDualBot, transferLimits } from '@/earn/dual/bot/transferDualBot';
import { investedCoinOf } from '@/earn/dual/figures';
import { amountProblem } from '@/earn/money/amountProblem';
import { hasNoCapacity } from '@/earn/products/amountLimits';
import { AmountWithSlider } from '@/earn/screens/dual/AmountWithSlider';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';
import { BotForm } from './BotForm';

interface Props {
  direction: TransferDirection;
  /**
   * The outer component reads only the ID from this. The inner form gets the record that `BotForm`
   * has loaded.
   */
  bot: DualAutoBotOrder;
  onDone: () => void;
}

/**
 * `botAction` is the action that `BotForm` checks against the bot. `as const` keeps the literal
 * types, so that the titles are accepted as message IDs.
 */
const texts = {
  in: {
    botAction: 'addPosition',
    title: 'dual_bot_add',
    action: 'dual_bot_add_amount',
  },
  out: {
    botAction: 'reducePosition',
    title: 'dual_bot_take_out',
    action: 'dual_bot_take_out_amount',
  },
} as const;

const TransferForm = ({ direction, bot, onDone }: Props) => {
  const { st, date, nameOf, amountText, balanceText } = useDualTexts();
  // Kept as typed, since a half-entered number may not be parseable yet.
  const [text, setText] = useState('');
  // The investment can end while the sheet is open.
  useMinuteTick();
  const { coin, decimals } = investedCoinOf(bot, bot.origin_dual_type);
  // The spot account, despite the name.
  const available = useTransferableAmount('BOT_ACCOUNT', coin);
  const limitsQuery = useQuery(transferLimits(direction, bot.hm_order_id));
  const { data: limits } = limitsQuery;
  const amount = parseTypedAmount(text);
  const lockKey = botLockKey(bot.hm_order_id);
  const isBusy = useBusy(lockKey);
  // An earlier request for this amount, whose response was lost, can already have reduced the balance. The amount isn't checked
  // then, so that the user can repeat the request.
  const mayBeSent = useBusyOrUnanswered(lockKey, botTransferDedupeKeyOf(direction, bot.hm_order_id, amount));
  const { title, action } = texts[direction];
  // Can only return here, after the last hook. Everything below relies on the limits.
  if (!limits)
    return (
      <SheetFrame title={st(title)} onClose={onDone}>
        <PageLoadingOrError query={limitsQuery} />
      </SheetFrame>
    );

  const [min, max] = [new SafeDecimal(limits.min_amount), new SafeDecimal(limits.max_amount)];
  // Only money that goes into the bot needs a balance.
  const isAdding = direction === 'in';
  // Taking money out never waits for the balance, as it isn't compared with it.
  const isBalanceLoading = isAdding && available === undefined;
  /** Undefined while loading. `NaN` if the server omits it, which then checks the amount itself. */
  const balance = available === undefined ? undefined : new SafeDecimal(available);
  // Calculated for both directions, but it only matters when taking money out.
  const canTakeOut = !hasNoCapacity({ min, max });
  // The order decides which message appears. An empty field shows none, an unreadable amount is
  // reported before the limits, and a bot with nothing to take out says so instead of naming a
  // limit.
  const problemOf = () => {
    if (mayBeSent || !text) return undefined;
    if (amount === undefined) return unclearNumberText(st);
    if (!isAdding && !canTakeOut) return st('dual_bot_take_out_none');
    const amountLimits = { min, max, available: isAdding ? balance : undefined };
    return amountProblem({ amount, limits: amountLimits, coin, decimals });
  };
  const problem = problemOf();
  // Zero is excluded here, separately from the problem text. If `mayBeSent` is true, there is no
  // problem text, so a positive amount outside the limits is valid as well.
  const isValid = amount !== undefined && Number(amount) > 0 && !problem;
  /** Undefined while the balance is unknown. */
  const maxAmountText = () => {
    // An unknown balance becomes `NaN`, which makes the minimum `NaN` too, so no maximum is
    // offered. With a balance of 50 and a limit of 80, the maximum is 50.
    const maxAmount = isAdding ? SafeDecimal.min(balance ?? Number.NaN, max) : max;
    if (maxAmount.isNaN()) return undefined;
    // Rounds down, as rounding up could exceed the balance or limit: with 6 decimals, 1.23456789
    // becomes 1.234567, not 1.234568. `toFixed` without an argument avoids exponents such as 1e-8.
    return maxAmount.toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed();
  };
  const send = async () => {
    // Repeats the check of the button and also tells TypeScript that `amount` is defined.
    if (!isValid) return;
    const { status } = await transferDualBot(direction, bot, amount);
    // Only a rejection keeps the sheet open; every other status closes it.
    if (status !== 'rejected') onDone();
  };
  const end = currentRoundEnd(bot);
  const hintText = () => {
    if (isAdding) return st('earn_available', { amount: balanceText(balance, coin) });
    if (!canTakeOut) return st('dual_bot_take_out_none');
    return st('dual_bot_take_out_most', { amount: amountText(max, coin) });
  };
  return (
    <SheetFrame
      title={st(title)}
      onClose={onDone}
      actions={[
        {
          text: isValid ? st(action, { amount: amountText(amount, coin) }) : st(title),
          disabled: !isValid || isBalanceLoading,
          loading: isBusy,
          onPress: () => void send(),
        },
      ]}
    >
      <View style={styles.matter}>
        <AmountWithSlider
          decimals={decimals}
          label={st('dual_bot_amount')}
          value={text}
          onChange={setText}
          coin={nameOf(coin)}
          maxAmount={maxAmountText()}
          problem={problem}
          hint={hintText()}
        />
        {isBalanceLoading && <BalanceUnknown />}
        {end && (isAdding || canTakeOut) && (
          <ParamsList data={[{ title: st('dual_bot_transfer_earliest'), value: date(end) }]} />
        )}
      </View>
    </SheetFrame>
  );
};

/** Transfers money into or out of a bot at the end of its current investment. */
export default function DCTransferAction({ direction, bot: { hm_order_id }, onDone }: Props) {
  const { st } = useDualTexts();
  const { botAction, title } = texts[direction];
  return (
    <BotForm id={hm_order_id} action={botAction} title={st(title)} onDone={onDone}>
      {(bot) => <TransferForm direction={direction} bot={bot} onDone={onDone} />}
    </BotForm>
  );
}

const styles = StyleSheet.create({ matter: { gap: 16 } });
