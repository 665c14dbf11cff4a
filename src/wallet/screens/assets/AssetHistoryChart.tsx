import { View } from 'react-native';
import { LineChart } from '@/component/drawing/LineChart';
import { useValueHistory, useValueHistoryText } from '@/wallet/worth/valueHistory';

interface Props {
  /** Current total value in dollars. */
  now?: number;
  /** Colours of a rising and a falling line. */
  increase: string;
  decrease: string;
}

const noValues: readonly number[] = [];

/** Line chart of the total value during the last weeks, including the current value. */
export const AssetHistoryChart = ({ now, increase, decrease }: Props) => {
  const values = useValueHistory(now) ?? noValues;
  const text = useValueHistoryText(values);
  const color = (values.at(-1) ?? 0) < (values[0] ?? 0) ? decrease : increase;
  return (
    <View style={{ width: 80, height: 54 }}>
      {values.length > 1 && <LineChart values={values} height={54} color={color} label={text} />}
    </View>
  );
};
