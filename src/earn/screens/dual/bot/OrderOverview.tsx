import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LineChart } from '@/component/drawing/LineChart';
import { LinkButton } from '@/component/form/LinkButton';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { FigureGrid } from '@/component/row/FigureGrid';
import { ParamsList } from '@/component/row/ParamsList';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { totalProfitOfBot } from '@/earn/dual/bot/cardFigures';
import { closedReasonOf } from '@/earn/dual/bot/closedReason';
import { detailFiguresOfBot } from '@/earn/dual/bot/detailFigures';
import { useDailyValues } from '@/earn/dual/bot/rounds';
import { DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { parseDualOrder } from '@/earn/dual/orders/orderRatio';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { BotFigure } from './BotFigure';
import { CancelOrderReminder } from './CancelOrderReminder';
import { CurrentRound } from './CurrentRound';
import { TransferNotice } from './TransferNotice';

/** Chart of the bot's daily value. */
const ValueChart = ({ id }: { id: string }) => {
  const { st } = useDualTexts();
  const { increase, decrease } = useTheme();
  const values = (useDailyValues(id)?.list ?? [])
    .map(({ amount }) => amount)
    .filter((amount) => !Number.isNaN(amount));
  const [firstValue = 0, lastValue = 0] = [values[0], values.at(-1)];
  // Empty if the value hasn't changed.
  if (new Set(values).size < 2) return null;
  return (
    <LineChart
      values={values}
      height={72}
      color={lastValue < firstValue ? decrease : increase}
      label={st('dual_bot_worth_line')}
    />
  );
};

/**
 * First tab of a bot's page: profit, pending changes and the current round. The bot invests in one dual investment after another,
 * called rounds. At its end, a round pays out the invested coin with interest, or another coin instead.
 */
export const OrderOverview = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st, num } = useDualTexts();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // Updates the running time.
  useMinuteTick();
  // `quote` is the currency of the index price, `round` the current investment, or the last one of an ended bot.
  const { base, quote = bot.currency, current_invest: round, create_time, close_time, note } = bot;
  const isOver = bot.strategy_state === DCAutoStrategyState.closed;
  const price = useDualIndexPrice(base, quote, !isOver)?.index;
  const [reason] = closedReasonOf(bot);
  const total = totalProfitOfBot(bot, price);
  // Without a label, the text starts with a space.
  const runningTime = getOrderLastingTimeShortVersion({
    isRunning: !isOver,
    startTime: create_time,
    endTime: close_time,
    label: '',
  }).trim();
  return (
    <>
      <View>
        <Text style={style.caption}>{total.title}</Text>
        <Text style={[style.total, style[total.tone ?? 'plain']]}>
          {isHidden ? HIDDEN_TEXT : total.value}
          <Text style={style.unit}> {total.unit}</Text>
        </Text>
        <Text style={style.caption}>
          {total.percent !== undefined && (
            <Text style={style[total.tone ?? 'plain']}>{`${total.percent} · `}</Text>
          )}
          {st(isOver ? 'bot_card_ran' : 'dual_bot_runs', { time: runningTime })}
          {isOver && reason !== '' && ` · ${st(reason)}`}
        </Text>
      </View>
      <ValueChart id={bot.hm_order_id} />
      <CancelOrderReminder bot={bot} />
      <TransferNotice bot={bot} />
      <View>
        <CurrentRound bot={bot} price={price} />
        {/* Explains which coin the last round has paid out. */}
        {isOver && round && payoutOfOrder(round) && (
          <LinkButton
            text={st('dual_convert_detail')}
            onPress={() => navigate('DCFMRefundDetail', { order: parseDualOrder(round) })}
          />
        )}
      </View>
      <FigureGrid
        figures={detailFiguresOfBot(bot, price).map((figure, i) => ({
          title: figure.title,
          // Each row has three figures. The last one is aligned to the right.
          value: <BotFigure figure={figure} isLast={i % 3 === 2} />,
        }))}
      />
      {bot.copy_from && (
        <ParamsList
          data={[
            { title: st('dual_bot_copied_from'), value: bot.copy_bot_name || bot.copy_from },
            { title: st('copy_leaders_share'), value: num(bot.share_ratio, { style: 'percent' }) },
          ]}
        />
      )}
      {note !== undefined && note !== '' && <Text style={style.note}>{note}</Text>}
    </>
  );
};

const styles = createStyles((t) => ({
  caption: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  total: { ...font.figure, fontWeight: '600', fontVariant: ['tabular-nums'] },
  unit: { fontSize: 16, fontWeight: '400', color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
  note: { ...font.body, color: t.secondary },
}));
