import { EMPTY, map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { TransferType } from '@/base/trade/orderTypes';
import type { LeaderTransfer } from '@/bot/card/BotPresentation';
import { arbitrageFunds } from '@/bot/change/money/arbitrageFunds';
import type { TransferableFunds } from '@/bot/change/money/TransferableFunds';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferDedupeKeyOf, transferFunds } from '@/bot/change/money/transferFunds';
import { offerToComment } from '@/bot/change/publish/offerToComment';
import { previewKeyOf } from '@/bot/change/useChangePreview';
import { sharedAdditionNotes } from '@/bot/copy/agreedShare';
import { leaderProfitShare } from '@/bot/copy/amountDueToLeader';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import { useHasPrice } from '@/bot/latestPrice';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import { isFollow } from '@/bot/read/follows';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { InvestableBalance } from '@/bot/screens/components/InvestableBalance';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { containsUnknown } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { CopiedGrid } from './CopiedGrid';
import { moveHistory } from './moveHistory';
import { receivedAmountText } from './receivedAmountText';
import { trackTransfer } from './trackTransfer';
import { useArbitrageLiquidation } from './useArbitrageLiquidation';
import { useLeaderTransfer } from './useLeaderTransfer';
import { useTransferForm } from './useTransferForm';

const { investment, margin, profit } = TransferType;

interface Props extends BotFormProps {
  direction: 'in' | 'out';
  /** Margin or profit of an arbitrage bot. Undefined for the investment. */
  of?: 'margin' | 'profit';
  /** Transfer by the leader that the user can follow. */
  leader?: LeaderTransfer;
}

const investmentWords = {
  title: { in: 'bot_money_add', out: 'bot_money_take' },
  note: { in: 'bot_money_add_note', out: 'bot_money_take_note' },
  failed: { in: 'bot_money_add_failed', out: 'bot_money_take_failed' },
} as const;
const words = {
  [investment]: investmentWords,
  [margin]: {
    ...investmentWords,
    title: { in: 'margin_setting_title', out: 'margin_setting_title' },
    note: { in: 'margin_setting_add_note', out: 'margin_setting_reduce_note' },
  },
  [profit]: {
    title: { in: 'redeem_grid_profit', out: 'redeem_grid_profit' },
    note: { in: 'withdraw_profit_note', out: 'withdraw_profit_note' },
    failed: { in: 'profit_release_failed', out: 'profit_release_failed' },
  },
} as const;

/** Throws an error for an incomplete value, so that the user can retry. */
const requireKnown = (amount: string | undefined) => {
  if (amount === undefined || containsUnknown(amount)) throw new Error('It is not known how much can leave');
  return amount;
};

const MoneyForm = ({
  order,
  direction: first,
  onDone,
  money,
  leader,
}: Props & { money: TransferableFunds }) => {
  const st = useStr();
  const num = useNum();
  const { direction, isAdding, amount, setAmount, isTyped, actionWith, available, ways } = useTransferForm(
    order,
    first,
  );
  const { requestMax, requestMin, invested, isOneWay = false, takenNote = 'bot_money_taken' } = money;
  const type = money.type === 'invest' ? investment : money.type;
  const { title, note, failed } = words[type];
  const { quote: coin } = order;
  const decimals = coin === 'USDT' ? 2 : 8;
  const shown = (value?: Numeric) => num(value, { precision: decimals, coin });
  const leaderMove = useLeaderTransfer(order, direction, direction === first ? leader : undefined);

  const free = useQuery({
    key: [...previewKeyOf(order.id), 'free', type],
    queryFn: () => (requestMax?.() ?? EMPTY).pipe(map(requireKnown)),
    enabled: requestMax !== undefined,
  });
  const hasPrice = useHasPrice(order);
  const { data: min } = useQuery({
    key: [...previewKeyOf(order.id), 'least', type],
    queryFn: requestMin ?? (() => EMPTY),
    enabled: isAdding && requestMin !== undefined && hasPrice,
  });
  const max = isAdding ? available : free.data;
  // Without a maximum from the server, the user can try any amount.
  const isKnown = max !== undefined || (!isAdding && !requestMax);
  const hasNothingToTake = !isAdding && max !== undefined && !new SafeDecimal(max).greaterThan(0);

  const typed = new SafeDecimal(amount);
  const added = isAdding ? typed : typed.negated();
  const after = invested === undefined ? undefined : new SafeDecimal(invested).plus(added);
  const liquidation = useArbitrageLiquidation(order, isTyped ? added : undefined);
  const typedText = type === profit ? readableAmount(num, amount, coin) : num(amount, { coin });
  // The leader's share depends on the price.
  const valued = useBotWithProfit(order.id) ?? order;
  const isShared = type === profit && !isAdding && isFollow(order);
  const shared = isShared ? leaderProfitShare(valued, amount) : new SafeDecimal(0);
  const isLockedCopy = isAdding && type === investment && isFollow(order) && isLockFund(order);
  const shareNotes = isAdding ? sharedAdditionNotes(order) : [];
  const totals = [
    after && { title: st('bot_money_now'), value: shown(invested) },
    after && {
      title: st('bot_money_after'),
      value: isTyped && !after.isNegative() ? shown(after) : undefined,
    },
  ];
  const arriving = isShared
    ? receivedAmountText(order, readableAmount(num, typed.minus(shared), coin))
    : typedText;
  return (
    <AmountSheet
      id={order.id}
      title={leaderMove?.title ?? st(title[direction])}
      onClose={onDone}
      header={isLockedCopy && <CopiedGrid bot={valued} />}
      tabs={isOneWay ? undefined : ways}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        least: isAdding ? min : undefined,
        most: max,
      }}
      dedupeKey={transferDedupeKeyOf(order, money, { direction, amount })}
      blockingProblem={isTyped && shared.isNaN() ? st('copy_share_unknown') : undefined}
      check={{
        info: isKnown ? { check_result: true } : undefined,
        error: isAdding ? undefined : (free.error ?? undefined),
        isLoading: !isKnown,
      }}
      rows={[
        ...(leaderMove?.rows ?? []),
        !isAdding &&
          requestMax && {
            title: st('margin_setting_reduced_margin_available'),
            value: max && shown(max),
            isLoading: free.isLoading,
          },
        isAdding &&
          min && {
            title: st('bot_money_least'),
            value: num(min, { precision: decimals, coin, rounding: 'ceil' }),
          },
        ...totals,
        isShared && {
          title: st('copy_leaders_share'),
          value: isTyped ? readableFee(num, shared, coin) : undefined,
        },
        ...(type === margin ? liquidation : []),
      ]}
      notes={[
        hasNothingToTake && {
          text: st(type === profit ? 'arbitrage_no_profit' : 'mtg_reduce_position_ban'),
        },
        ...(isLockedCopy
          ? []
          : [
              { text: st((isAdding && money.addNote) || note[direction]) },
              ...shareNotes.map((text) => ({ text })),
            ]),
      ]}
      link={type === investment ? undefined : moveHistory(order, type, onDone)}
      action={actionWith(typedText)}
      onSend={() => {
        const done = st(isAdding ? 'bot_money_added' : takenNote, { amount: arriving });
        const texts = { type, direction, coin, done, failed: st(failed[direction]) };
        const rows = [{ title: st('bot_money_amount'), value: typedText }, ...totals.filter((row) => !!row)];
        const confirm = isLockedCopy
          ? confirmBot(
              { rows, notes: shareNotes },
              { title: st('bot_money_confirm'), action: actionWith(typedText) },
            )
          : undefined;
        const following = { confirm, ...trackTransfer(texts, onDone) };
        const moving = transferFunds(order, money, { direction, amount }, following);
        if (type === investment && isAdding) void moving.then((outcome) => offerToComment(order, outcome));
      }}
    >
      {isAdding && (
        <InvestableBalance
          {...{ coin, decimals, available }}
          value={amount}
          base={isLockedCopy ? order.base : undefined}
          shares={money.shares}
          onChange={setAmount}
          onLeave={onDone}
        />
      )}
    </AmountSheet>
  );
};

/** Adds money to a running bot or takes it out. */
const MoneySheet = (props: Props) => {
  const { order, of } = props;
  const money = of ? arbitrageFunds(order, of) : transferableFundsOf(order);
  return money && <MoneyForm {...props} money={money} />;
};
export default MoneySheet;
