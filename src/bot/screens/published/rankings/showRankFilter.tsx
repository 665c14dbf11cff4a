/*
 * Lets the user choose a running time and a return in a sheet, and passes the choice back as an
 * observable. `showRankFilter` hands its `answer` callback to `FilterSheet`, which keeps a draft
 * in its own state. Choosing chips or resetting changes that draft alone; the caller gets the
 * whole filter when the user applies it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import {
  noFilter,
  type RankFilter,
  returns,
  returnText,
  runningTimes,
  timeText,
} from '@/bot/published/rankings/rankFilter';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ChoiceChips } from '@/component/choice/ChoiceChips';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Options whose values are their indexes, as in `RankFilter`. */
const optionsOf = (count: number, textOf: (place: number) => string) =>
  Array.from({ length: count }, (_, index) => ({ label: textOf(index), value: index }));

interface Props {
  initialFilter: RankFilter;
  onDone: (filter: RankFilter) => void;
}

const FilterSheet = ({ initialFilter, onDone }: Props) => {
  const st = useStr();
  // `initialFilter` is read on the first render and ignored afterwards. The chips update the draft
  // from its last value, so one group keeps the other's choice: with time 2 and ratio 1, choosing
  // time 0 gives time 0 and ratio 1.
  const [filter, setFilter] = useState(initialFilter);
  return (
    <SheetFrame
      title={st('rank_filter')}
      actions={[
        { text: st('reset'), onPress: () => setFilter(noFilter) },
        { text: st('rank_filter_apply'), onPress: () => onDone(filter) },
      ]}
    >
      <View style={styles.groups}>
        <ChoiceChips
          title={st('lasting')}
          options={optionsOf(runningTimes.length, timeText)}
          chosen={filter.time}
          onChoose={(time) => setFilter((last) => ({ ...last, time }))}
        />
        <ChoiceChips
          title={st('copy_gain')}
          options={optionsOf(returns.length, returnText)}
          chosen={filter.ratio}
          onChoose={(ratio) => setFilter((last) => ({ ...last, ratio }))}
        />
      </View>
    </SheetFrame>
  );
};

/** Sheet to filter the return ranking, starting with the current filter. */
export const showRankFilter = (initialFilter: RankFilter): Observable<RankFilter> =>
  showQuestion<RankFilter>(presentInSheet(), ({ answer }) => (
    <FilterSheet initialFilter={initialFilter} onDone={answer} />
  ));

const styles = StyleSheet.create({ groups: { gap: 24, paddingVertical: 8 } });
