import { line, area } from 'd3-shape';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { valueHistory } from '../../balances/valueHistory';

const size = { width: 80, height: 54 };

interface Props {
  /** The value at this moment. */
  now?: number;
  increase: string;
  decrease: string;
}

/** The value of the last weeks in one stroke, up to this moment. */
export const AssetHistoryChart = ({ now, increase, decrease }: Props) => {
  const st = useStr();
  const { data: past = [] } = useQuery({ ...valueHistory, enabled: usePageActive() });
  const values = now === undefined ? past : [...past, now];
  const color = (values.at(-1) ?? 0) < (values[0] ?? 0) ? decrease : increase;
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  const x = (_: number, index: number) => 1 + (index / (values.length - 1)) * (size.width - 2);
  const y = (value: number) =>
    highest === lowest ? size.height / 2 : 2 + ((highest - value) / (highest - lowest)) * (size.height - 4);
  return (
    <View style={size}>
      {past.length > 1 && (
        <View role="img" aria-label={st('assets_chart')}>
          <Svg {...size}>
            <Path d={area<number>(x, size.height, y)(values) ?? ''} fill={color} opacity={0.12} />
            <Path d={line<number>(x, y)(values) ?? ''} stroke={color} strokeWidth={1.5} fill="none" />
          </Svg>
        </View>
      )}
    </View>
  );
};
