/*
 * Shows one of several lists below a row of pills, and remembers which one in its own state.
 */
import { type ComponentType, useState } from 'react';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { ChoicePills } from './ChoicePills';

interface Props<Key extends string> {
  lists: readonly { key: Key; title: PlainMessageId; List: ComponentType }[];
  /** The list that is shown first. */
  first: Key;
}

/** Several lists on one page, with tabs to switch between them. */
export const ListTabs = <Key extends string>({ lists, first }: Props<Key>) => {
  const st = useStr();
  // `first` counts only when the component is mounted. Later changes of it are ignored.
  const [shownKey, setShownKey] = useState(first);
  // An unknown key falls back to the first list. The result is undefined only if `lists` is empty,
  // and then no list is rendered.
  const selectedList = lists.find(({ key }) => key === shownKey) ?? lists[0];
  return (
    <>
      <ChoicePills
        choices={lists.map(({ key, title }) => ({ key, title: st(title) }))}
        chosen={selectedList?.key}
        onChoose={setShownKey}
        style={{ paddingBottom: 4 }}
      />
      {selectedList && <selectedList.List key={selectedList.key} />}
    </>
  );
};
