import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { MarketList } from './marketLists';

interface Props {
  lists: readonly Omit<MarketList, 'symbols'>[];
  /** Id of the selected list. */
  chosen?: string;
  onChoose: (id: string) => void;
  /** The selected list. */
  children: ReactNode;
}

/** Tabs for several lists of pairs, above the selected one. */
export const DynamicSwitchableTickerPage = ({ lists, chosen, onChoose, children }: Props) => {
  const st = useStr();
  return (
    <View style={{ flex: 1 }}>
      <ChoicePills
        // Lists of a quote coin have no title, as their id is its name.
        choices={lists.map(({ id, title }) => ({ key: id, title: title ? st(title) : id }))}
        chosen={chosen}
        onChoose={onChoose}
      />
      {children}
    </View>
  );
};
