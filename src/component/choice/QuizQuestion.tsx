import { useEffect, useRef } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorText } from '@/component/text/ErrorText';
import { focusScreenReader } from '@/platform/page/focusScreenReader';

export interface QuizItem {
  question: string;
  answers: readonly string[];
  /** Index of the correct answer. */
  correct: number;
  /** Shown after the correct answer. */
  explanation: string;
}

interface Props {
  item: QuizItem;
  chosen?: number;
  onChoose: (answer: number) => void;
  /** Shown below a wrong answer. */
  tip: string;
  /** Shows whether the answer is correct. */
  isJudged?: boolean;
  /** The question has replaced another one, and gets the focus of screen readers. */
  isNext?: boolean;
}

/** A quiz question. After a wrong answer, the user sees a tip and can select another one. */
export const QuizQuestion = ({ item, chosen, onChoose, tip, isJudged = true, isNext = false }: Props) => {
  const style = useStyle(styles);
  const title = useRef<Text>(null);
  useEffect(() => {
    if (isNext) focusScreenReader(title.current);
  }, [isNext]);
  const isRight = isJudged && chosen === item.correct;
  const isWrong = isJudged && !isRight;
  const resultStyle = isRight ? style.right : style.wrong;
  return (
    <View style={style.question}>
      <Text ref={title} role="heading" style={style.title}>
        {item.question}
      </Text>
      <View role="radiogroup" aria-label={item.question} style={style.answers}>
        {item.answers.map((answer, index) => {
          const isSelected = index === chosen;
          return (
            <View key={answer} style={style.answerWithTip}>
              <TouchableOpacity
                role="radio"
                aria-checked={isSelected}
                onPress={() => onChoose(index)}
                style={[style.answer, isSelected && (isJudged ? resultStyle : style.chosen)]}
              >
                <Text style={style.text}>{answer}</Text>
              </TouchableOpacity>
              {isSelected && isWrong && <ErrorText style={style.tip}>{tip}</ErrorText>}
            </View>
          );
        })}
      </View>
      {isRight && (
        <Text role="status" style={style.explanationText}>
          {item.explanation}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  question: { gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  answers: { gap: 12 },
  answerWithTip: { gap: 8 },
  answer: {
    minHeight: 60,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.frame,
  },
  chosen: { borderColor: t.accent },
  // Don't use the colours of rising and falling prices, which users can swap.
  // "26" is an opacity of 15%.
  right: { borderColor: t.green, backgroundColor: `${t.green}26` },
  wrong: { borderColor: t.error, backgroundColor: `${t.error}26` },
  text: { ...font.body, color: t.accent },
  tip: { ...font.label, color: t.error },
  explanationText: { ...font.body, color: t.secondary },
}));
