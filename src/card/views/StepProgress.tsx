/*
 * Renders steps from top to bottom, with a column of marks and connecting lines beside their
 * contents. The state of each step isn't stored but derived by comparing its index with `done`, so
 * a parent moves the list forward just by passing a higher number. That state then selects the
 * mark, the colour of the line and the weight of the title.
 */
import Check from 'lucide-react-native/icons/check';
import type { ComponentType, ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * One entry of the list. Its number comes from its position in the array, so reordering renumbers
 * the steps.
 */
interface Step {
  /**
   * React key, which must be unique within the list.
   */
  key: string;
  title: string;
  /**
   * Left out entirely if undefined.
   */
  text?: string;
  /** Shown below the text, such as a button. */
  children?: ReactNode;
}

interface Props {
  /**
   * Completed steps must come first, as `done` only counts from the start.
   */
  steps: readonly Step[];
  /** Number of completed steps. The next one is in progress. */
  done: number;
  /** Shows each step in a box, with a larger mark. */
  isBoxed?: boolean;
  /**
   * Replaces the default mark. `step` starts with 1, and `active` steps are completed or in progress. Titles of future steps
   * are then not dimmed.
   */
  Circle?: ComponentType<{ step: number; active: boolean }>;
}

/** Vertical list of steps, connected by a line. */
export const StepProgress = ({ steps, done, isBoxed = false, Circle }: Props) => {
  // Later entries in the style arrays below override earlier ones, so the variants for size and
  // state must follow the basic style.
  const style = useStyle(styles);
  // Colour of the check mark on the green circle.
  const { whiteFont } = useTheme();
  return (
    <View role="list">
      {steps.map(({ key, title, text, children }, index) => {
        // With three steps and `done` = 1, step 1 is completed, step 2 is current and step 3 is in
        // the future. With `done` = 3, all are completed and none is current.
        const isCompleted = index < done;
        const isCurrent = index === done;
        // The side column is stretched to the height of the row, and the line fills what the mark
        // leaves of it, so it reaches the next step however long the text is. The last step has no
        // line. A line turns green once the step above it is completed.
        return (
          <View key={key} role="listitem" aria-current={isCurrent ? 'step' : undefined} style={style.step}>
            <View style={style.side}>
              {Circle ? (
                <Circle step={index + 1} active={isCompleted || isCurrent} />
              ) : (
                <View
                  style={[
                    style.mark,
                    isBoxed && style.largeMark,
                    isCompleted && style.completedMark,
                    isCurrent && style.currentMark,
                  ]}
                >
                  {isCompleted ? (
                    <Check size={isBoxed ? 18 : 14} strokeWidth={3} color={whiteFont} />
                  ) : (
                    <Text
                      style={[style.number, isBoxed && style.largeNumber, isCurrent && style.currentNumber]}
                    >
                      {index + 1}
                    </Text>
                  )}
                </View>
              )}
              {index < steps.length - 1 && <View style={[style.line, isCompleted && style.completedLine]} />}
            </View>
            <View style={isBoxed ? style.box : style.texts}>
              <Text
                style={[
                  style.title,
                  isBoxed && style.largeTitle,
                  !isCompleted && !isCurrent && !Circle && style.futureTitle,
                ]}
              >
                {title}
              </Text>
              {text !== undefined && <Text style={style.text}>{text}</Text>}
              {children}
            </View>
          </View>
        );
      })}
    </View>
  );
};

/**
 * The spacing between steps is part of each row, as bottom padding or margin of its content. A gap
 * in the list itself would interrupt the line. The radius of a mark is half its size, 12 of 24 or
 * 18 of 36, so both must change together.
 */
const styles = createStyles((t) => ({
  step: { flexDirection: 'row', gap: 12 },
  side: { alignItems: 'center' },
  mark: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  largeMark: { width: 36, height: 36, borderRadius: 18 },
  completedMark: { backgroundColor: t.green },
  currentMark: { backgroundColor: t.accent },
  number: { fontSize: 12, fontWeight: '600', color: t.secondary },
  largeNumber: { fontSize: 16 },
  currentNumber: { color: t.bg },
  line: { flex: 1, width: 2, minHeight: 12, marginVertical: 4, borderRadius: 1, backgroundColor: t.divider },
  completedLine: { backgroundColor: t.green },
  texts: { flex: 1, paddingBottom: 20, gap: 4 },
  box: {
    flex: 1,
    gap: 4,
    marginBottom: 16,
    padding: 12,
    borderWidth: 1,
    borderRadius: 10,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  largeTitle: { fontSize: 16 },
  futureTitle: { fontWeight: '400', color: t.secondary },
  text: { ...font.label, color: t.secondary },
}));
