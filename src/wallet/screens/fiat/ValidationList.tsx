/*
 * Shows a list of questions, each as a radio group or a set of checkboxes, and reports every
 * change to the parent. The parent holds the answers: an item sends a complete new answer under
 * its question's key through `onChange`, and the change is expected back in `answers`. The list
 * finds each question's answer by key, picks the control by type and works out which questions
 * were passed over.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { Radio } from '@/component/choice/choiceList';
import { type ValidationAnswer, type ValidationQuestion, ValidationType } from '@/wallet/fiat/achApplication';

// `value` is the displayed text of a question or option. In answers, it contains the keys of the selected options.

interface ItemProps {
  question: ValidationQuestion;
  /**
   * A string for a radio question, an array of keys for checkboxes, `undefined` if there is no
   * answer yet.
   */
  answer: ValidationAnswer['value'] | undefined;
  onChange: (answer: ValidationAnswer) => void;
}

const ValidationItemRadio = ({ question: { key, options }, answer, onChange }: ItemProps) => (
  <Radio
    items={options.map((option) => ({ key: option.key, name: option.value }))}
    defaultKey={typeof answer === 'string' ? answer : ''}
    onChange={(value) => onChange({ key, value })}
  />
);

const ValidationItemCheck = ({ question: { key, options }, answer, onChange }: ItemProps) => {
  const style = useStyle(styles);
  // Anything but an array counts as nothing checked, so the first press starts a new array.
  const checkedKeys = Array.isArray(answer) ? answer : [];
  return options.map((option) => (
    <CheckBox
      key={option.key}
      label={option.value}
      checked={checkedKeys.includes(option.key)}
      onPress={(isOn) =>
        onChange({
          key,
          value: isOn
            ? [...checkedKeys, option.key]
            : checkedKeys.filter((checkedKey) => checkedKey !== option.key),
        })
      }
      style={style.option}
    />
  ));
};

interface Props {
  questions: readonly ValidationQuestion[];
  answers: readonly ValidationAnswer[];
  onChange: (answer: ValidationAnswer) => void;
}

/** Questions that an application for ACH deposits must answer. Skipped ones are highlighted after a later one is answered. */
export const ValidationList = ({ questions, answers, onChange }: Props) => {
  const style = useStyle(styles);
  const answerTo = ({ key }: ValidationQuestion) => answers.find((answer) => answer.key === key)?.value;
  // An empty string or array counts as unanswered, as its length is 0. With answers to questions 0
  // and 3 only, this is 3: questions 1 and 2 are highlighted, 4 isn't. Without answers it is -1,
  // which highlights nothing.
  const lastAnswered = questions.findLastIndex((question) => answerTo(question)?.length);
  return questions.map((question, index) => {
    const answer = answerTo(question);
    // Types other than `CHECK` get radio buttons.
    const Item = question.type === ValidationType.CHECK ? ValidationItemCheck : ValidationItemRadio;
    return (
      <View key={question.key} style={style.question}>
        <Text style={[style.text, index < lastAnswered && !answer?.length && style.skipped]}>
          {question.value}
        </Text>
        <Item question={question} answer={answer} onChange={onChange} />
      </View>
    );
  });
};

const styles = createStyles((t) => ({
  question: { gap: 12 },
  text: { ...font.large, fontWeight: '600', color: t.accent },
  skipped: { color: t.colorWarning },
  option: { paddingVertical: 4 },
}));
