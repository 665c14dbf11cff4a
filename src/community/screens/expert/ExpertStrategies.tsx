/*
 * Lists an expert's signal strategies as rows that open the details of a strategy. The rows are
 * picked from the shared list of all strategies by the expert's id.
 */
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useAllStrategies } from '@/community/strategies/strategy';
import { IconRow } from '@/component/row/IconRow';
import { coinName } from '@/market/pair/coinName';

/** Links to the signal strategies of an expert. */
export const ExpertStrategies = ({ id }: { id: string }) => {
  const st = useStr();
  // While the list is missing this is an empty array, so loading, failure and an expert without
  // strategies look the same: no rows and no message.
  const expertStrategies = useAllStrategies().listData?.filter(({ expert }) => expert.id === id) ?? [];
  return (
    <View style={{ paddingHorizontal: 16 }}>
      {expertStrategies.map((strategy) => (
        <IconRow
          key={strategy.id}
          icon={ChartCandlestick}
          title={strategy.name}
          text={`${st('word_signals')} · ${strategy.tradedPairs.map(({ base }) => coinName(base)).join(', ')}`}
          onPress={() => navigate('CopyTradeStrategyDetail', { strategyId: strategy.id })}
        />
      ))}
    </View>
  );
};
