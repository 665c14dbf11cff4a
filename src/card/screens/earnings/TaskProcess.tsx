/*
 * Shows the monthly tasks of a VIP card as a board, each with its state, the rates before and
 * after it, and a progress bar. `TaskProcess` loads the tasks, gives each one a colour from a
 * gradient and decides between rows, placeholders and a retry button. `Task` draws a single row,
 * and the state of the task alone decides its icon, its emphasis and how much text it has.
 */
import type { LucideIcon } from 'lucide-react-native';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Check from 'lucide-react-native/icons/check';
import Lock from 'lucide-react-native/icons/lock';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { AprTask } from '@/card/benefitTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { gold } from '@/card/views/gold/gold';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { FractionBar } from '@/component/progress/FractionBar';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { generateGradient } from './generateGradient';
import { getCurrentAndNextMonth, getMonthName } from './months';
import { useVipTasks } from './useVipTasks';

/**
 * The `Record` type demands an icon for each state, so a state added to `AprTask` doesn't compile
 * until it has one here.
 */
const icons: Record<NonNullable<AprTask['state']>, LucideIcon> = {
  FINISHED: Check,
  PROCESS: ArrowUp,
  BLOCK: Lock,
};

/**
 * `color` is used for the progress bar only. The icon and the texts take theirs from the state.
 */
const Task = ({ task, color }: { task: AprTask; color: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { formatPercent } = useCardFigures();
  // The yearly rate rises from `base_apr` to `apr` when the task is completed.
  const { state = 'BLOCK', title, content, base_apr, apr, current, target } = task;
  // A task without a state counts as `BLOCK`, so it gets the lock and the muted colours and
  // doesn't look available.
  const Icon = icons[state];
  // Only a task in `PROCESS` has the tag and its `content`, which makes the current one stand out.
  // The bar takes a fraction, not a percentage: a `current` of 150 and a `target` of 600 give
  // 0.25.
  return (
    <View style={style.task}>
      <View style={[style.icon, state === 'BLOCK' && style.iconLater]}>
        <Icon size={18} strokeWidth={2.25} color={state === 'BLOCK' ? gold.quiet : gold.onButton} />
      </View>
      <View style={style.texts}>
        {state === 'PROCESS' && <Text style={style.tag}>{st('card_task_now')}</Text>}
        <Text style={[style.title, state === 'BLOCK' && style.titleLater]}>{title}</Text>
        <View style={style.rates}>
          <Text style={[style.base, state === 'FINISHED' && style.baseDone]}>{formatPercent(base_apr)}</Text>
          <Text style={style.base}>→</Text>
          <Text style={style.apr}>{st('card_apr_year', { apr: formatPercent(apr) })}</Text>
        </View>
        <FractionBar
          share={new SafeDecimal(current).div(target).toNumber()}
          label={title}
          color={color}
          height={6}
          style={style.track}
        />
        <Text style={style.text}>
          {st('card_task_progress', {
            current: num(current, { precision: 2 }),
            target: num(target, { precision: 2 }),
          })}
        </Text>
        {state === 'PROCESS' && <Text style={style.text}>{content}</Text>}
      </View>
    </View>
  );
};

/** Tasks that raise the interest rate of a VIP card. */
export const TaskProcess = memo(() => {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  // While `tasks` is undefined, `loading` tells a request under way, shown as placeholder rows,
  // from a failed one, shown as a button that calls `refresh`.
  const { tasks, loading, refresh } = useVipTasks();
  // One colour for each task, running from the first to the second over the list. The count is 0
  // until the tasks are there. Reading by index may yield undefined, hence the fallback to
  // `gold.button` below.
  const colors = generateGradient(['#D9A55E', '#B9783F'], tasks?.length ?? 0);
  // The tasks start again next month.
  const month = getMonthName(getCurrentAndNextMonth().next.month, locale);
  // An empty list hides the whole section, with its title. Undefined has to get past this check,
  // or neither the placeholders nor the retry button would appear. The check comes after the hooks
  // because React needs them called in the same order on each render.
  if (tasks && !tasks.length) return null;
  return (
    <View style={style.section}>
      <View style={style.header}>
        <Text role="heading" style={style.name}>
          {st('card_tasks_title')}
        </Text>
        <Text style={style.text}>{st('card_tasks_until', { month })}</Text>
      </View>
      <View style={style.board}>
        {tasks?.map((task, index) => (
          <Task key={task.task_id} task={task} color={colors[index] ?? gold.button} />
        ))}
        {!tasks &&
          (loading ? <SkeletonRows isInset count={3} /> : <LoadErrorButton onRetry={() => void refresh()} />)}
      </View>
    </View>
  );
});
TaskProcess.displayName = 'TaskProcess';

/**
 * Styles ending in `Later` or `Done` contain only what differs and must follow their base style in
 * the array. The radius of `icon` is half its size, which makes it a circle. Colours written as a
 * pair depend on `t.isDark`, while `tag` and the background of `icon` are the same in both themes.
 */
const styles = createStyles((t) => ({
  section: { gap: 12 },
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: 8,
  },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  board: {
    gap: 16,
    padding: 16,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.isDark ? '#292723' : '#F0E0C5',
    backgroundColor: t.isDark ? '#11100E' : '#FFFCF8',
  },
  task: { flexDirection: 'row', gap: 12 },
  icon: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: gold.button,
  },
  iconLater: { backgroundColor: t.isDark ? '#1C1A17' : '#F7F1E7' },
  texts: { flex: 1, gap: 4 },
  tag: {
    alignSelf: 'flex-start',
    overflow: 'hidden',
    paddingHorizontal: 6,
    borderRadius: corner.tag,
    ...font.label,
    color: '#322B24',
    backgroundColor: '#FFD8B6',
  },
  title: { ...font.large, fontWeight: '500', color: t.accent },
  titleLater: { color: t.accentSub },
  rates: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  base: { ...font.body, color: t.accentSub },
  baseDone: { color: t.secondary },
  apr: { ...font.body, fontWeight: '600', color: t.isDark ? gold.title : '#8A5A1F' },
  track: { marginVertical: 4, backgroundColor: t.isDark ? '#1C1A17' : '#F7F1E7' },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
