import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  noFilter,
  type RankFilter,
  returns,
  returnText,
  runningTimes,
  timeText,
} from '@/bot/published/rankings/rankFilter';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface OptionsProps {
  title: string;
  texts: readonly string[];
  chosen: number;
  onChoose: (place: number) => void;
}

const Options = ({ title, texts, chosen, onChoose }: OptionsProps) => {
  const style = useStyle(styles);
  return (
    <View role="radiogroup" aria-label={title} style={style.group}>
      <Text style={style.title}>{title}</Text>
      <View style={style.options}>
        {texts.map((text, place) => (
          <TouchableOpacity
            key={text}
            role="radio"
            aria-checked={place === chosen}
            onPress={() => onChoose(place)}
            style={[style.option, place === chosen && style.chosen]}
          >
            <Text style={[style.text, place === chosen && style.chosenText]}>{text}</Text>
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

interface Props {
  first: RankFilter;
  onDone: (filter: RankFilter) => void;
}

const FilterSheet = ({ first, onDone }: Props) => {
  const st = useStr();
  const [filter, setFilter] = useState(first);
  return (
    <SheetFrame
      title={st('rank_filter')}
      actions={[
        { text: st('reset'), onPress: () => setFilter(noFilter) },
        { text: st('rank_filter_apply'), onPress: () => onDone(filter) },
      ]}
    >
      <Options
        title={st('lasting')}
        texts={runningTimes.map((_, place) => timeText(place))}
        chosen={filter.time}
        onChoose={(time) => setFilter((last) => ({ ...last, time }))}
      />
      <Options
        title={st('copy_gain')}
        texts={returns.map((_, place) => returnText(place))}
        chosen={filter.ratio}
        onChoose={(ratio) => setFilter((last) => ({ ...last, ratio }))}
      />
    </SheetFrame>
  );
};

/** Which bots of the return ranking are wanted: it begins with what was chosen last. */
export const showRankFilter = (first: RankFilter): Observable<RankFilter> =>
  ask<RankFilter>(inSheet([500]), ({ answer }) => (
    <FilterSheet first={first} onDone={(filter) => answer(filter)()} />
  ));

const styles = createStyles((t) => ({
  group: { paddingTop: 8, gap: 8, marginBottom: 16 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  option: {
    minWidth: 72,
    minHeight: 44,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    borderWidth: 1,
    borderColor: t.divider,
  },
  chosen: { borderColor: t.accent },
  text: { fontSize: 14, lineHeight: 20, color: t.accentSub },
  chosenText: { fontWeight: '600', color: t.accent },
}));
