/*
 * Lets the user pick one of several options in a sheet and confirm the choice. Pressing a row only
 * changes local state; the key goes to the question of `ask` when the user confirms. Cancel and
 * the back handler both leave the question, which the stream turns into `undefined`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { map, type Observable } from 'rxjs';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import type { AppSheet } from '../sheet/appSheet';
import { BackPressSheetContainer } from '../sheet/BackPressSheetContainer';
import { CheckItemView } from '../sheet/CheckItemSheet';
import { SheetFrame } from '../sheet/SheetFrame';
import { ask } from './ask';
import { inSheet } from './places';

interface Item {
  /**
   * Must be unique among the items, as it is React's key for the row and also decides which row is
   * checked.
   */
  key: string;
  name: string;
}

interface Props {
  title: string;
  content?: string;
  items: Item[];
  /**
   * Checks a row from the start. Without it, the confirm button stays disabled until the user
   * presses one.
   */
  defaultKey?: string;
  onSubmit: (key: string) => void;
  onCancel: () => void;
}

const SheetSelectorContainer = ({ title, content, items, defaultKey, onSubmit, onCancel }: Props) => {
  // Reads `defaultKey` on the first render only; a later change of that prop doesn't move the
  // choice.
  const [chosen, setChosen] = useState(defaultKey);
  const style = useStyle(styles);
  const st = useStr();
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('trade_cancel'), onPress: onCancel },
        {
          text: st('trade_enter'),
          disabled: chosen === undefined,
          // Repeats the check of `disabled` because TypeScript needs it to narrow `chosen` to a
          // string.
          onPress: () => chosen !== undefined && onSubmit(chosen),
        },
      ]}
    >
      {content !== undefined && content !== '' && <Text style={style.text}>{content}</Text>}
      <View role="radiogroup" aria-label={title}>
        {items.map(({ key, name }) => (
          <CheckItemView
            key={key}
            data={{ id: key, name }}
            checked={key === chosen}
            onPress={() => setChosen(key)}
          />
        ))}
      </View>
    </SheetFrame>
  );
};

/**
 * Stands for leaving without a choice. `ask` emits nothing if `ifLeft` is undefined, so a value
 * has to go through the stream, and `map` turns it into `undefined` at the end.
 */
const none = '';

/** One of several options: its key, or nothing when the user goes away without a choice. */
export const SelectorSheet = (
  _appSheet: AppSheet,
  title: string,
  content: string,
  items: Item[],
  defaultKey?: string,
  snapHeight = 433,
): Observable<string | undefined> =>
  ask<string>(
    inSheet([snapHeight]),
    ({ answer, leave }) => (
      <BackPressSheetContainer
        onBack={() => {
          leave();
          return true;
        }}
      >
        <SheetSelectorContainer
          {...{ title, content, items, defaultKey }}
          onSubmit={(key) => answer(key)()}
          onCancel={leave}
        />
      </BackPressSheetContainer>
    ),
    { ifLeft: none },
  ).pipe(map((key) => (key === none ? undefined : key)));

const styles = createStyles((t) => ({
  text: { fontSize: 14, lineHeight: 20, color: t.secondary, marginBottom: 8 },
}));
