import type { ReactNode } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { Constants } from '@/platform/build/constants';

export interface LabelledValue {
  /** Must be unique in the list. */
  title: string;
  /** A text, or a view with live data. */
  value?: ReactNode;
  /** Explanation of the title, or a function that opens one. */
  explanation?: string | (() => void);
  /** Colours the value like a rising or falling price. */
  tone?: 'rise' | 'fall';
  titleTone?: 'rise' | 'fall';
  /** The value is being updated. */
  isLoading?: boolean;
}

interface Props {
  data: readonly LabelledValue[];
  /** Hides rows without a value, also while they load. By default, they show "--". */
  omitEmpty?: boolean;
}

const Title = ({ title, titleTone, explanation }: LabelledValue) => {
  const style = useStyle(styles);
  if (explanation === undefined)
    return <Text style={[style.titleColumn, style.title, titleTone && style[titleTone]]}>{title}</Text>;
  const action = typeof explanation === 'string' ? { tip: explanation } : { onPress: explanation };
  return (
    <View style={style.titleColumn}>
      <DottedUnderlineText value={title} {...action} textStyle={style.title} />
    </View>
  );
};

const Value = ({
  value,
  tone,
  isLoading = false,
  hasLargeFont,
}: LabelledValue & { hasLargeFont: boolean }) => {
  const style = useStyle(styles);
  const st = useStr();
  if (isLoading) return <View role="status" aria-label={st('common_loading')} style={style.skeleton} />;
  if (value !== undefined && typeof value !== 'string') return <View style={style.end}>{value}</View>;
  return (
    <Text selectable style={[style.value, hasLargeFont && style.unbroken, tone && style[tone]]}>
      {value || '--'}
    </Text>
  );
};

/** Rows of titles and values. Rows stay in place while loading, and long values wrap. */
export const ParamsList = ({ data, omitEmpty = false }: Props) => {
  const style = useStyle(styles);
  // With large fonts, places values below their titles, as amounts would otherwise break between digits.
  const hasLargeFont = useWindowDimensions().fontScale > 1.2;
  const rows = omitEmpty ? data.filter(({ value }) => value !== undefined && value !== '') : data;
  return (
    <View>
      {rows.map((row) => (
        <View key={row.title} style={[style.row, hasLargeFont && style.wrapping]}>
          <Title {...row} />
          <Value {...row} hasLargeFont={hasLargeFont} />
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'flex-start', columnGap: 16, paddingVertical: 8 },
  titleColumn: { flexShrink: 0, maxWidth: '60%' },
  title: { ...font.body, color: t.accentSub },
  end: { flex: 1, alignItems: 'flex-end' },
  value: {
    flex: 1,
    textAlign: 'right',
    wordBreak: 'break-word',
    ...font.body,
    fontWeight: Constants.bold,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  wrapping: { flexWrap: 'wrap' },
  unbroken: { flexBasis: 'auto' },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  skeleton: {
    width: 88,
    height: 12,
    marginVertical: 4,
    marginStart: 'auto',
    borderRadius: corner.tag,
    backgroundColor: t.fill,
  },
}));
