import { type ComponentType, useState } from 'react';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { ChoicePills } from './ChoicePills';

interface Props<Key extends string> {
  lists: readonly { key: Key; title: PlainMessageId; List: ComponentType }[];
  /** The one that is shown first. */
  first: Key;
}

/** Several lists of a page, of which one is shown. */
export const ListTabs = <Key extends string>({ lists, first }: Props<Key>) => {
  const st = useStr();
  const [shown, setShown] = useState(first);
  const chosen = lists.find(({ key }) => key === shown) ?? lists[0];
  return (
    <>
      <ChoicePills
        choices={lists.map(({ key, title }) => ({ key, title: st(title) }))}
        chosen={chosen?.key}
        onChoose={setShown}
        style={{ paddingBottom: 8 }}
      />
      {chosen && <chosen.List key={chosen.key} />}
    </>
  );
};
