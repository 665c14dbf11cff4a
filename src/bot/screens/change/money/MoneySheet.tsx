import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { TransferType } from '@/base/trade/orderTypes';
import { coinName } from '@/bot/card/figureTexts';
import { isFollow } from '@/bot/card/pageOfBot';
import { sharedProfit } from '@/bot/copy/owedToLeader';
import { arbitrageFunds } from '@/bot/change/money/arbitrageMoney';
import type { LeaderMove } from '@/bot/card/BotFace';
import type { BotMoney } from '@/bot/change/money/BotMoney';
import { moneyOf } from '@/bot/change/money/moneyOf';
import { moveMoney } from '@/bot/change/money/moveMoney';
import { checksOf } from '@/bot/change/useCheck';
import { sharedAdditionNotes } from '@/bot/copy/agreedShare';
import { useHasPrice } from '@/bot/latestPrice';
import { publishedOrder } from '@/bot/published/publishedBot';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { Funds } from '../../pieces/Funds';
import { AmountSheet } from '../AmountSheet';
import type { BotFormProps } from '../openBotSheet';
import { followMoney } from './moneyMoves';
import { useArbitrageLiquidation } from './useArbitrageLiquidation';
import { useMoneyMove } from './useMoneyMove';

const { investment, margin, profit } = TransferType;

interface Props extends BotFormProps {
  direction: 'in' | 'out';
  /** What an arbitrage has beside its investment. */
  of?: 'margin' | 'profit';
  /** What the leader has done: the user can go along. */
  leader?: LeaderMove;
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

/** What has moved before. */
const histories = {
  [margin]: { text: 'margin_setting_history', screen: 'Margin' },
  [profit]: { text: 'withdraw_profit_history', screen: 'Profit' },
} as const;

const leaderWords = {
  in: { title: 'bot_card_leader_added', moved: 'copy_bot_trade_tip_leader_add_invest' },
  out: { title: 'bot_card_leader_took_out', moved: 'copy_bot_trade_tip_leader_reduce_invest' },
} as const;

/** What the leader of a copy has done, in the coin of the leader's own bot. */
const useLeaderRows = (
  { copyFrom: id = '', orderType: type }: ExchangeOrder,
  direction: 'in' | 'out',
  move?: LeaderMove,
) => {
  const { $st, $num } = useTranslators();
  const { data: leader } = useQuery({ ...publishedOrder({ id, type }), enabled: move !== undefined });
  if (!move) return [];
  const shown = (amount: string) => amount && $num(amount, leader && { coin: coinName(leader.quote) });
  return [
    { title: $st(leaderWords[direction].moved), value: shown(move.amount) },
    { title: $st('copy_bot_trade_lead_total_investment'), value: shown(move.total) },
  ];
};

const MoneyForm = ({ order, direction: first, onDone, money, leader }: Props & { money: BotMoney }) => {
  const { $st, $num } = useTranslators();
  const { direction, isAdding, amount, setAmount, isTyped, actionWith, available, ways } = useMoneyMove(
    order,
    first,
  );
  const type = money.type === 'invest' ? investment : money.type;
  const { title, note, failed } = words[type];
  const { quote: coin } = order;
  const decimals = coin === 'USDT' ? 2 : 8;
  const { askMost, askLeast, invested, isOneWay = false, takenNote = 'bot_money_taken' } = money;
  const done = isAdding ? 'bot_money_added' : takenNote;
  const history = type === investment ? undefined : histories[type];
  const free = useQuery({
    key: [...checksOf(order.id), 'free', type],
    ask: () => {
      if (!askMost) throw new Error('Nobody tells how much can leave');
      return askMost();
    },
    enabled: askMost !== undefined,
  });
  const hasPrice = useHasPrice(order);
  const { data: least } = useQuery({
    key: [...checksOf(order.id), 'least'],
    ask: () => {
      if (!askLeast) throw new Error('Nobody tells how little can be added');
      return askLeast();
    },
    enabled: isAdding && askLeast !== undefined && hasPrice,
  });
  const most = isAdding ? available : free.data;
  const isKnown = most !== undefined || (!isAdding && !askMost);
  const isStuck = !isAdding && most !== undefined && !new SafeDecimal(most).greaterThan(0);

  const typed = new SafeDecimal(amount);
  const after =
    invested === undefined ? undefined : new SafeDecimal(invested).plus(isAdding ? typed : typed.negated());
  const followed = direction === first ? leader : undefined;
  const leaderRows = useLeaderRows(order, direction, followed);
  const liquidation = useArbitrageLiquidation(order, isTyped ? typed.times(isAdding ? 1 : -1) : undefined);
  const shown = $num(amount, { coin });
  // What its leader is owed moves with the price.
  const valued = useValuedBot(order.id) ?? order;
  const isShared = type === profit && !isAdding && isFollow(order);
  const shared = isShared ? sharedProfit(valued, amount) : 0;
  const moved = isShared ? $num(typed.minus(shared), { precision: 8, coin }) : shown;
  return (
    <AmountSheet
      id={order.id}
      title={$st((followed ? leaderWords[direction] : { title: title[direction] }).title)}
      onClose={onDone}
      ways={isOneWay ? undefined : ways}
      amount={{
        label: $st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        least: isAdding ? least : undefined,
        most,
      }}
      check={{
        info: isKnown ? { check_result: true } : undefined,
        error: isAdding ? undefined : (free.error ?? undefined),
        isLoading: !isKnown,
      }}
      rows={[
        ...leaderRows,
        ...(!isAdding && askMost
          ? [
              {
                title: $st('margin_setting_reduced_margin_available'),
                value: most && $num(most, { precision: decimals, coin }),
                isLoading: !isKnown,
              },
            ]
          : []),
        ...(isAdding && least
          ? [{ title: $st('bot_money_least'), value: $num(least, { precision: decimals, coin }) }]
          : []),
        ...(after
          ? [
              { title: $st('bot_money_now'), value: $num(invested, { precision: decimals, coin }) },
              {
                title: $st('bot_money_after'),
                value:
                  isTyped && !after.isNegative() ? $num(after, { precision: decimals, coin }) : undefined,
              },
            ]
          : []),
        ...(isShared
          ? [
              {
                title: $st('copy_leaders_share'),
                value: isTyped ? $num(shared, { precision: 8, coin }) : undefined,
              },
            ]
          : []),
        ...(type === margin ? liquidation : []),
      ]}
      notes={[
        isStuck && {
          text: $st(type === profit ? 'arbitrage_no_profit' : 'mtg_reduce_position_ban'),
        },
        { text: $st((isAdding && money.addNote) || note[direction]) },
        ...(isAdding ? sharedAdditionNotes(order) : []).map((text) => ({ text })),
      ]}
      link={
        history && {
          text: $st(history.text),
          onPress: () => {
            onDone();
            navigate('GridFuturesFundRecordPage', { order, screen: history.screen });
          },
        }
      }
      action={actionWith(shown)}
      onSend={() => {
        const told = {
          type,
          direction,
          coin,
          done: $st(done, { amount: moved }),
          failed: $st(failed[direction]),
        };
        void moveMoney(order, money, { direction, amount }, followMoney(told, onDone));
      }}
    >
      {isAdding && (
        <Funds
          {...{ coin, decimals, available }}
          value={amount}
          shares={money.shares}
          onChange={setAmount}
          onLeave={onDone}
        />
      )}
    </AmountSheet>
  );
};

/** Puts money into a running bot, or takes some out again. */
const MoneySheet = (props: Props) => {
  const { order, of } = props;
  const money = of ? arbitrageFunds(order, of) : moneyOf(order);
  return money && <MoneyForm {...props} money={money} />;
};
export default MoneySheet;
