/*
 * Lays out one line of a form, with the label at the start, an optional control at the end and
 * further content beneath. The label becomes tappable only when an explanation is given, and a tap
 * passes title and text to `showExplanation`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';

interface Props {
  label: string;
  /** Explanation, shown when the label is tapped. */
  tipContent?: string;
  /**
   * Falls back to `label`. It has no effect without `tipContent`, because nothing opens the
   * explanation then.
   */
  tipTitle?: string;
  /** Control at the end of the row. */
  rightLabelNode?: ReactNode;
  /** Shown below the row. */
  children?: ReactNode;
  /**
   * Applies to the outer container, so it covers `children` as well as the label line.
   */
  style?: StyleProp<ViewStyle>;
}

/** Labelled row of a form. */
export const FormRow = ({ label, tipContent, tipTitle = label, rightLabelNode, children, style }: Props) => {
  const rowStyle = useStyle(styles);
  const explain = () =>
    showExplanation({
      title: tipTitle,
      content: tipContent,
    });
  // Only `undefined` gives the plain label: an empty `tipContent` would still make it tappable.
  return (
    <View style={style}>
      <View style={rowStyle.head}>
        <View style={rowStyle.name}>
          {tipContent === undefined ? (
            <Text style={rowStyle.label}>{label}</Text>
          ) : (
            <DottedUnderlineText value={label} onPress={explain} textStyle={rowStyle.label} />
          )}
        </View>
        {rightLabelNode}
      </View>
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  head: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  name: { flexShrink: 1 },
  label: { ...font.body, color: t.secondary },
}));
