import { navigate } from '@/base/route/navigation';
import { useBusy } from '@/change/busy';
import { FigureGrid } from '@/component/row/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { toast } from '@/component/toast/toast';
import { botLockKey, hasNextRound } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { investmentOfBot, totalProfitOfBot } from '@/earn/dual/bot/cardFigures';
import { currentRoundEnd } from '@/earn/dual/bot/roundEnd';
import { DCAutoOrderSubState, DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { payoutOfBot } from '@/earn/dual/bot/userPayout';
import { BotFigure } from '@/earn/screens/dual/bot/BotFigure';
import { CancelOrderReminder } from '@/earn/screens/dual/bot/CancelOrderReminder';
import { TransferNotice } from '@/earn/screens/dual/bot/TransferNotice';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { VipTag } from './VipTag';

interface Props {
  bot: DualAutoBotOrder;
  /** Current price of the base coin. Undefined while loading. */
  price?: string;
}

/** Card of a dual investment bot: investment, profit, and its end or payout. */
export const DualBotRow = ({ bot, price }: Props) => {
  const { st, date, shortDate, amountText, botHeader } = useDualTexts();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  const { base, close_time } = bot;
  const isOver = bot.strategy_state === DCAutoStrategyState.closed;
  const reinvests = hasNextRound(bot);
  // The bot closes after its current round. False for bots in an unknown state.
  const isEnding = !isOver && !reinvests && Object.hasOwn(DCAutoOrderSubState, bot.sub_state ?? '');
  const total = totalProfitOfBot(bot, price);
  // The last figure of the card is aligned to the right.
  const figure = { title: total.title, value: <BotFigure figure={total} isLast={isOver} /> };
  const nextFigures = () => {
    if (!isOver) {
      const end = currentRoundEnd(bot);
      return [figure, { title: st('dual_order_ends'), value: end ? shortDate(end) : '--' }];
    }
    const received = payoutOfBot(bot).map(({ value, unit }) =>
      isHidden ? HIDDEN_TEXT : amountText(value, unit),
    );
    return [{ title: st('dual_order_received'), value: received.join(' + ') || '--' }, figure];
  };
  // Asks the user to confirm that the current round is the last one. The code is loaded at the first tap.
  const closeBot = () =>
    void import('@/earn/dual/bot/endDualBot').then(
      ({ closeDualBot }) => closeDualBot(bot),
      () => toast(st('view_failed')),
    );
  return (
    <DualCard
      coin={base}
      {...botHeader(
        bot,
        isOver && close_time ? st('dual_ended_about', { date: date(close_time) }) : undefined,
      )}
      onPress={() => navigate('DualCoinFMDetails', { hm_order_id: bot.hm_order_id })}
      tag={isEnding ? <TagView>{st('dual_bot_ends')}</TagView> : <VipTag tag={bot.invest_tag} />}
      action={reinvests ? { text: st('dual_bot_end'), isBusy, onPress: closeBot } : undefined}
    >
      <FigureGrid
        figures={[
          {
            title: st('dual_order_invested'),
            value: <BotFigure figure={investmentOfBot(bot)} isLast={false} />,
          },
          ...nextFigures(),
        ]}
      />
      <CancelOrderReminder bot={bot} />
      <TransferNotice bot={bot} />
    </DualCard>
  );
};
