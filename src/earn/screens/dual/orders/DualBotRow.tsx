import { navigate } from '@/base/route/navigation';
import { useBusy } from '@/change/busy';
import { FigureGrid } from '@/component/row/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { toast } from '@/component/toast/toast';
import { botLockKey, checkOrderCloseable, endToCome } from '@/earn/dual/bot/autoState';
import { DCAutoOrderSubState, DCAutoStrategyState, type DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { investedInBot, receivedFrom, totalOfBot } from '@/earn/dual/bot/cardFigures';
import { BotFigure } from '@/earn/screens/dual/bot/BotFigure';
import { CancelOrderReminder } from '@/earn/screens/dual/bot/CancelOrderReminder';
import { TransferNotice } from '@/earn/screens/dual/bot/TransferNotice';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { useHideBalance } from '@/earn/views/useHideBalance';

interface Props {
  bot: DualAutoBotOrder;
  /** Of the base coin now; nothing until it is known. */
  price?: string;
}

/** A bot that puts its money into one dual investment after the other: what is in it, what that has brought, and its end. */
export const DualBotRow = ({ bot, price }: Props) => {
  const { st, soon, money, headOfBot } = useDualWords();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  const { base, close_time } = bot;
  const isOver = bot.strategy_state === DCAutoStrategyState.closed;
  const isSteady = checkOrderCloseable(bot);
  // A word that is new to the app doesn't say that it ends.
  const isEnding = !isOver && !isSteady && Object.hasOwn(DCAutoOrderSubState, bot.sub_state ?? '');
  const total = totalOfBot(bot, price);
  const figure = { title: total.title, value: <BotFigure figure={total} isLast={isOver} /> };
  const further = () => {
    if (!isOver) {
      const end = endToCome(bot);
      const next = st(isSteady ? 'dual_bot_next' : 'dual_order_ends');
      return [figure, { title: next, value: end ? soon(end) : '--' }];
    }
    const received = receivedFrom(bot).map(({ value, unit }) =>
      isHidden ? HIDDEN_TEXT : money(value, unit),
    );
    return [{ title: st('dual_order_received'), value: received.join(' + ') || '--' }, figure];
  };
  // Its question comes with the first tap.
  const endIt = () =>
    void import('@/earn/dual/bot/changeDualBot').then(
      ({ closeDualBot }) => closeDualBot(bot),
      () => toast(st('view_failed')),
    );
  return (
    <DualCard
      coin={base}
      {...headOfBot(
        bot,
        isOver && close_time ? st('dual_ended_about', { date: soon(close_time) }) : undefined,
      )}
      onPress={() => navigate('DualCoinFMDetails', { hm_order_id: bot.hm_order_id })}
      tag={isEnding && <TagView>{st('dual_bot_ends')}</TagView>}
      action={isSteady ? { text: st('dual_bot_end'), isBusy, onPress: endIt } : undefined}
    >
      <FigureGrid
        figures={[
          {
            title: st('dual_order_invested'),
            value: <BotFigure figure={investedInBot(bot)} isLast={false} />,
          },
          ...further(),
        ]}
      />
      <CancelOrderReminder bot={bot} />
      <TransferNotice bot={bot} />
    </DualCard>
  );
};
