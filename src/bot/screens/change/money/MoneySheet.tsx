import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { TransferType } from '@/base/trade/orderTypes';
import type { LeaderTransfer } from '@/bot/card/BotPresentation';
import { arbitrageFunds } from '@/bot/change/money/arbitrageFunds';
import type { TransferableFunds } from '@/bot/change/money/TransferableFunds';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferDedupeKeyOf, transferFunds } from '@/bot/change/money/transferFunds';
import { offerToComment } from '@/bot/change/publish/offerToComment';
import { sharedAdditionNotes } from '@/bot/copy/agreedShare';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { InvestableBalance } from '@/bot/screens/components/InvestableBalance';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CopiedGrid } from './CopiedGrid';
import { receivedAmountText } from './receivedAmountText';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { transferTexts } from './transferTexts';
import { useLeaderTransfer } from './useLeaderTransfer';
import { useTransferEffects } from './useTransferEffects';
import { useTransferForm } from './useTransferForm';
import { useTransferLimits } from './useTransferLimits';
import { WithdrawalSlider } from './WithdrawalSlider';

const { investment, margin, profit } = TransferType;

interface Props extends BotFormProps {
  direction: 'in' | 'out';
  /** Margin or profit of an arbitrage bot. Undefined for the investment. */
  of?: 'margin' | 'profit';
  /** Transfer by the leader that the user can follow. */
  leader?: LeaderTransfer;
}

const isArbitrage = ({ exchangeFSAOrder, exchangeCMFSAOrder }: ExchangeOrder) =>
  exchangeFSAOrder !== undefined || exchangeCMFSAOrder !== undefined;

/**
 * Form for one transfer, in the direction that the user selects. `funds` describes what the bot allows. Some transfers differ:
 *
 * - `isPurchase`: the bot buys coins with the added money at once.
 * - `isReduction`: a withdrawal from an arbitrage bot reduces both of its positions by the same percentage.
 * - `isLockedCopy`: an addition to the copy of a long-term ("lock-fund") grid, which the user has to confirm.
 */
const MoneyForm = ({
  order,
  direction: initialDirection,
  onDone,
  funds,
  leader,
}: Props & { funds: TransferableFunds }) => {
  const st = useStr();
  const num = useNum();
  const { direction, isAdding, amount, setAmount, isTyped, actionWith, available, tabs } = useTransferForm(
    order,
    initialDirection,
  );
  const {
    // Undefined if the maximum withdrawal is unknown: the user can try any amount then.
    requestMax,
    invested,
    hasFixedDirection = false,
    areSpentAtOnce = false,
    withdrawalNote = 'bot_money_taken',
  } = funds;
  // Copies call the investment "invest", all other bots "investment".
  const type = funds.type === 'invest' ? investment : funds.type;
  // `failed`: messages after a rejected transfer, by direction.
  const { title, note, failed } = transferTexts[type];
  const isPurchase = isAdding && areSpentAtOnce;
  const isReduction = !isAdding && type === investment && isArbitrage(order);
  const noteId = isPurchase ? 'bot_money_buy_once' : note[direction];
  const { quote: coin } = order;
  const decimals = coin === 'USDT' ? 2 : 8;
  const amountText = (value?: Numeric) => num(value, { precision: decimals, coin });
  // Once the user has changed the direction, the form no longer repeats the leader's transfer.
  const leaderTransfer = useLeaderTransfer(
    order,
    direction,
    direction === initialDirection ? leader : undefined,
  );

  const { min, max, isKnown, isLoadingMaxWithdrawal, error } = useTransferLimits(order, funds, {
    type,
    isAdding,
    available,
  });
  const hasNothingToWithdraw = !isAdding && max !== undefined && !new SafeDecimal(max).greaterThan(0);

  const enteredAmount = new SafeDecimal(amount);
  // `leaderAmount`: the leader's share of withdrawn profit, `NaN` if it is unknown. `reachedStops`: stops that the bot would reach
  // with the new investment.
  const { liveBot, investmentAfter, liquidation, leaderAmount, reachedStops } = useTransferEffects(order, {
    type,
    isAdding,
    amount: enteredAmount,
    invested,
  });
  const enteredText = type === profit ? readableAmount(num, amount, coin) : num(amount, { coin });
  const isLockedCopy = isAdding && type === investment && isFollow(order) && isLockFund(order);
  const shareNotes = isAdding ? sharedAdditionNotes(order) : [];
  const stopNames = reachedStops.map((stop) =>
    st(stop === 'takeProfit' ? 'word_take_profit' : 'running_stop_sl'),
  );
  const investmentRows = [
    investmentAfter && { title: st('bot_money_now'), value: amountText(invested) },
    investmentAfter && {
      title: st('bot_money_after'),
      value: isTyped && !investmentAfter.isNegative() ? amountText(investmentAfter) : undefined,
    },
  ];
  const receivedText = leaderAmount
    ? receivedAmountText(order, readableAmount(num, enteredAmount.minus(leaderAmount), coin))
    : enteredText;

  /** Limits and effects of the transfer, below the amount. */
  const rows = [
    ...(leaderTransfer?.rows ?? []),
    !isAdding &&
      requestMax && {
        title: st('margin_setting_reduced_margin_available'),
        value: max && amountText(max),
        isLoading: isLoadingMaxWithdrawal,
      },
    min && {
      title: st('bot_money_least'),
      value: num(min, { precision: decimals, coin, rounding: 'ceil' }),
    },
    isReduction && {
      title: st('bot_reduce_part'),
      value: isTyped
        ? num(enteredAmount.div(invested ?? Number.NaN), { style: 'percent', precision: 2 })
        : undefined,
    },
    ...investmentRows,
    leaderAmount && {
      title: st('copy_leaders_share'),
      value: isTyped ? readableFee(num, leaderAmount, coin) : undefined,
    },
    ...(type === margin ? liquidation : []),
  ];

  const notes = [
    reachedStops.length > 0 && {
      text: st('running_resume_stops_reached', { stops: stopNames.join(', ') }),
      isWarning: true,
    },
    hasNothingToWithdraw && {
      // The maximum profit is rounded down to whole dollars, so 0 doesn't mean that there is none.
      text: type === profit ? st('arbitrage_small_profit', { coin }) : st('mtg_reduce_position_ban'),
    },
    // Copies of lock-fund grids show their notes in the confirmation.
    ...(isLockedCopy
      ? []
      : [noteId !== undefined && { text: st(noteId) }, ...shareNotes.map((text) => ({ text }))]),
  ];

  const send = () => {
    const done = st(isAdding ? 'bot_money_added' : withdrawalNote, { amount: receivedText });
    const texts = { type, direction, coin, done, failed: st(failed[direction]) };
    const confirmedRows = [
      { title: st('bot_money_amount'), value: enteredText },
      ...investmentRows.filter((row) => !!row),
    ];
    const confirm = isLockedCopy
      ? confirmBot(
          { rows: confirmedRows, notes: shareNotes },
          { title: st('bot_money_confirm'), action: actionWith(enteredText) },
        )
      : undefined;
    const transferOptions = { confirm, ...trackTransfer(texts, onDone) };
    const transfer = transferFunds(order, funds, { direction, amount }, transferOptions);
    // Leaders can explain the addition to their followers.
    if (type === investment && isAdding) void transfer.then((outcome) => offerToComment(order, outcome));
  };

  return (
    <AmountSheet
      id={order.id}
      title={leaderTransfer?.title ?? st(isPurchase ? 'bot_buy_once' : title[direction])}
      onClose={onDone}
      header={isLockedCopy && <CopiedGrid bot={liveBot} />}
      tabs={hasFixedDirection ? undefined : tabs}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        min,
        max,
      }}
      dedupeKey={transferDedupeKeyOf(order, funds, { direction, amount })}
      blockingProblem={isTyped && leaderAmount?.isNaN() ? st('copy_share_not_told') : undefined}
      // The server has no preview of these transfers: only the maximum has to be known.
      preview={{
        info: isKnown ? { check_result: true } : undefined,
        error,
        isLoading: !isKnown,
      }}
      rows={rows}
      notes={notes}
      link={type === investment ? undefined : transferHistoryLink(order, type, onDone)}
      action={isPurchase ? st('bot_buy_once') : actionWith(enteredText)}
      onSend={send}
    >
      {isAdding && (
        <InvestableBalance
          {...{ coin, decimals, available }}
          value={amount}
          // Lets the user convert the base coin to fund the addition.
          base={isLockedCopy ? order.base : undefined}
          shares={funds.shares}
          onChange={setAmount}
          onLeave={onDone}
        />
      )}
      {!isAdding && requestMax && (
        <WithdrawalSlider
          {...{ decimals, max }}
          value={amount}
          total={isReduction ? invested : undefined}
          onChange={setAmount}
        />
      )}
    </AmountSheet>
  );
};

/** Adds money to a running bot or takes it out. */
const MoneySheet = (props: Props) => {
  const { order, of } = props;
  const funds = of ? arbitrageFunds(order, of) : transferableFundsOf(order);
  return funds && <MoneyForm {...props} funds={funds} />;
};
export default MoneySheet;
