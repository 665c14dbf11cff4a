/*
 * Shows the facts about one bot in a sheet, with a row at the end that copies its id. The list is
 * computed from the bot that is passed in, without a request or state of its own. Facts that don't
 * apply yield an empty value, so the list itself keeps a fixed order.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { copyText } from '@/component/toast/copyText';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { closedReasonOf } from '@/earn/dual/bot/closedReason';
import { DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { strategies } from '@/earn/dual/strategies/strategies';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/** Kind, start and id of a bot. Support asks for the id. */
export default function AboutBot({ bot, onDone }: { bot: DualAutoBotOrder; onDone: () => void }) {
  const { st, date } = useDualTexts();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // `origin_dual_type` is the side of the first investment, `copy_from` the id of the copied bot.
  const { hm_order_id: id, create_time, close_time, origin_dual_type = 'DUAL_CURRENCY' } = bot;
  // Both are text ids, and empty if there is none.
  const [reason, explanation] = closedReasonOf(bot);
  // Guards both the reason and the explanation: whatever closedReasonOf returns for a bot in
  // another state isn't displayed.
  const isOver = bot.strategy_state === DCAutoStrategyState.closed;
  const copy = () => copyText(id);
  // A copied bot is named by its source, or by the id of the source if the name is missing or
  // empty: with copy_from '42' and no name, the row reads 42. If copy_from itself is empty, so is
  // the value, even if there is a name. A close_time of 0 counts as not ended, so it isn't
  // formatted as a date. The whole id row can be pressed, and its label contains the id because it
  // stands in for the texts inside.
  return (
    <SheetFrame title={st('dual_bot_about_it')} onClose={onDone}>
      <ParamsList
        omitEmpty
        data={[
          {
            title: st('word_type'),
            value: st(strategies[bot.sub_order_type].title[origin_dual_type]),
          },
          {
            title: st('dual_bot_copied_from'),
            value: bot.copy_from && (bot.copy_bot_name || bot.copy_from),
          },
          { title: st('bot_detail_created'), value: date(create_time) },
          { title: st('bot_detail_ended'), value: close_time ? date(close_time) : undefined },
          { title: st('bot_detail_reason'), value: isOver && reason ? st(reason) : undefined },
        ]}
      />
      {isOver && explanation !== '' && <Text style={style.text}>{st(explanation)}</Text>}
      <TouchableOpacity
        aria-label={`${st('word_number')}, ${id}. ${st('bot_detail_copy_id')}`}
        onPress={copy}
        style={style.id}
      >
        <Text style={style.title}>{st('word_number')}</Text>
        <Text style={style.number}>{id}</Text>
        <Copy size={16} color={secondary} />
      </TouchableOpacity>
    </SheetFrame>
  );
}

/**
 * The title takes the spare width and the number may shrink, so a long id wraps instead of pushing
 * the icon out of the row.
 */
const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
  id: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, ...font.body, color: t.accentSub },
  number: {
    flexShrink: 1,
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
