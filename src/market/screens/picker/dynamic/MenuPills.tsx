/*
 * Maps menu entries to pills keyed by entry id, which is what `onChoose` receives. An entry
 * without a title shows its id, as quote coins do.
 */
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { MenuEntry } from './menuTabs';

interface Props {
  entries: readonly MenuEntry[];
  chosen: MenuEntry;
  onChoose: (id: string) => void;
}

/** Tabs for the entries of a market's menu. */
export const MenuPills = ({ entries, chosen, onChoose }: Props) => {
  const st = useStr();
  return (
    <ChoicePills
      choices={entries.map(({ id, title }) => ({ key: id, title: title ? st(title) : id }))}
      chosen={chosen.id}
      onChoose={onChoose}
    />
  );
};
