/*
 * Lays out rows with a title at the start and a value at the end. While a row is loading, a grey
 * bar replaces its value, whatever it holds. After that a text is written in the colour of its
 * tone, or "--" if it is empty or absent, and a view is put in as it is. A title with an
 * explanation is underlined and passes both to `showExplanation` on a tap.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';

export interface Figure {
  /**
   * Also the React key of the row, so the rows of one list need different titles.
   */
  title: string;
  /** A text, or a view that follows the price; "--" while there is none. */
  value?: ReactNode;
  /** What the title means: it opens with a tap. */
  explanation?: string;
  /**
   * Looked up as `style[tone]`, so a new tone needs a style of the same name below. A view given
   * as `value` doesn't get it and has to colour itself.
   */
  tone?: 'rise' | 'fall' | 'warning';
  /** A new value is on its way. */
  isLoading?: boolean;
}

/** Named values, one a row, which keep their place while they are loading. */
export const Figures = ({ rows }: { rows: readonly Figure[] }) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <View>
      {rows.map(({ title, value, explanation, tone, isLoading = false }) => (
        <View key={title} style={style.row}>
          <View style={style.head}>
            {explanation === undefined ? (
              <Text style={style.title}>{title}</Text>
            ) : (
              <DottedUnderlineText
                value={title}
                onPress={() => showExplanation({ title, content: explanation })}
                textStyle={style.title}
              />
            )}
          </View>
          {isLoading ? (
            <View aria-label={st('common_loading')} style={style.place} />
          ) : (
            <View style={style.end}>
              {typeof value === 'string' || value === undefined ? (
                <Text style={[style.value, tone && style[tone]]}>{value || '--'}</Text>
              ) : (
                value
              )}
            </View>
          )}
        </View>
      ))}
    </View>
  );
};

/**
 * The 12 pixels of `place` and its two margins of 4 add up to 20, the line height of titles and
 * values: a row of one line keeps its height when the value arrives.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'flex-start', columnGap: 16, paddingVertical: 6 },
  head: { flexShrink: 1, maxWidth: '62%' },
  title: { fontSize: 14, lineHeight: 20, color: t.accentSub },
  end: { flex: 1, alignItems: 'flex-end' },
  value: {
    textAlign: 'right',
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  warning: { color: t.error },
  place: {
    width: 88,
    height: 12,
    marginVertical: 4,
    marginStart: 'auto',
    borderRadius: 4,
    backgroundColor: t.fill,
  },
}));
