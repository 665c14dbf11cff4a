/*
 * Draws a bordered card with a title and a time in its first row, and label and value pairs below
 * a divider. It has no state and formats nothing: callers pass finished texts.
 */
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HorizontalDivider } from '@/component/layout/lines';
import { type ParamPair, SpaceBetweenParamRow, SpaceBetweenParamView } from './SpaceBetweenParamView';

interface Props {
  title: string;
  /** Time of the transaction. */
  stateTime: string;
  /**
   * Rows below the divider, in smaller and quieter text than the title.
   */
  params: readonly ParamPair[];
}

/** One transaction of a loan, such as its repayment. */
export const TransactionCard = ({ title, stateTime, params }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.card}>
      <SpaceBetweenParamRow
        leftTitle={title}
        rightTitle={stateTime}
        leftStyle={style.title}
        rightStyle={style.quiet}
      />
      <HorizontalDivider />
      <SpaceBetweenParamView params={params} leftStyle={style.quiet} rightStyle={style.quiet} />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 4, padding: 12, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  title: { fontWeight: '600' },
  quiet: { ...font.label, color: t.secondary },
}));
