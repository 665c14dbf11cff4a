/*
 * Provides the blocks of a question form: a title with arbitrary fields below it, and a variant
 * whose first field opens a sheet of choices. The variant builds on the plain one and keeps no
 * state: the caller passes the chosen id and stores the new one that `onChoose` reports.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoiceField } from '@/component/form/ChoiceField';
import { showChoice } from '@/component/sheet/CheckItemSheet';

/** A question with the fields for its answer. */
export const Question = ({ text, children }: { text: string; children: ReactNode }) => {
  const style = useStyle(styles);
  return (
    <View style={style.question}>
      <Text style={style.title}>{text}</Text>
      {children}
    </View>
  );
};

interface ChoiceQuestionProps<Id extends string> {
  text: string;
  choices: { id: Id; title: string }[];
  /**
   * Undefined until the user selects something. The lookup then finds no title, and the field gets
   * no value.
   */
  chosen?: Id;
  onChoose: (id: Id) => void;
  /** Fields that depend on the choice. */
  children: ReactNode;
}

/** A question with several answers, of which the user selects one in a sheet. */
export const ChoiceQuestion = <Id extends string>(props: ChoiceQuestionProps<Id>) => {
  // `text` serves three times: as the question, as the field's name and as the sheet's title.
  const { text, choices, chosen, onChoose, children } = props;
  const st = useStr();
  return (
    <Question text={text}>
      <ChoiceField
        label={st('reset_choose')}
        name={text}
        value={choices.find(({ id }) => id === chosen)?.title}
        onPress={() => showChoice({ title: text, items: choices, chosen, onChoose })}
      />
      {children}
    </Question>
  );
};

const styles = createStyles((t) => ({
  question: { gap: 12 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
}));
