/*
 * Asks yes/no questions in a sheet and enables its confirm button only while each answer is "yes".
 * The answers are kept in local state, from which the button, the selected options and the warning
 * are derived on each render. Nothing is stored or sent here: the result leaves through
 * `onConfirm` or `onCancel`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Radio } from '@/component/choice/choiceList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';

interface Props {
  onCancel: () => void;
  onConfirm: () => void;
}

/** Text ids of the questions. The correct answer to each is "yes". */
const questions = ['declaration_question_price', 'declaration_question_loss'] as const;

/** Explains the risks of new coins. The user can continue only after answering all questions correctly. */
export const DeclarationConfirm = ({ onCancel, onConfirm }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // A missing key means that the question isn't answered yet. This keeps the button disabled, as
  // `undefined` isn't "yes", but doesn't show the warning.
  const [answers, setAnswers] = useState<Partial<Record<(typeof questions)[number], string>>>({});
  // One "no" is enough: with "yes" and "no", the warning appears and the button stays disabled
  // until the second answer is changed.
  const isWrong = Object.values(answers).includes('no');
  return (
    <SheetFrame
      title={st('declaration_title')}
      onClose={onCancel}
      actions={[
        {
          text: st('declaration_confirm'),
          onPress: onConfirm,
          disabled: questions.some((question) => answers[question] !== 'yes'),
        },
      ]}
    >
      <Text style={style.text}>{st('declaration_text')}</Text>
      {questions.map((question) => (
        <View key={question} style={style.question}>
          <Text style={style.title}>{st(question)}</Text>
          <Radio
            items={[
              { key: 'yes', name: st('declaration_yes') },
              { key: 'no', name: st('declaration_no') },
            ]}
            defaultKey={answers[question] ?? ''}
            onChange={(answer) => setAnswers({ ...answers, [question]: answer })}
          />
        </View>
      ))}
      {isWrong && <ErrorText style={style.risk}>{st('declaration_risk')}</ErrorText>}
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
  question: { marginTop: 20, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  risk: { marginTop: 16, ...font.body, color: t.error },
}));
