import { useEffect, useRef } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorText } from '@/component/text/ErrorText';
import { leadTo } from '@/platform/page/leadTo';

export interface QuizItem {
  question: string;
  answers: readonly string[];
  /** The place of the right answer. */
  correct: number;
  explanation: string;
}

interface Props {
  item: QuizItem;
  chosen?: number;
  onChoose: (answer: number) => void;
  /** What is said under a wrong answer. */
  tip: string;
  /** Answers are told to be right or wrong. */
  isJudged?: boolean;
  /** It has taken the place of another one: whoever can't see that is led to it. */
  isNext?: boolean;
}

/** One question of a quiz. A wrong answer explains itself at once, and the next tap mends it. */
export const Question = ({ item, chosen, onChoose, tip, isJudged = true, isNext = false }: Props) => {
  const style = useStyle(styles);
  const title = useRef<Text>(null);
  useEffect(() => {
    if (isNext) leadTo(title.current);
  }, [isNext]);
  const isRight = isJudged && chosen === item.correct;
  const isWrong = isJudged && !isRight;
  const judged = isRight ? style.right : style.wrong;
  return (
    <View style={style.question}>
      <Text ref={title} role="heading" style={style.title}>
        {item.question}
      </Text>
      <View role="radiogroup" aria-label={item.question} style={style.answers}>
        {item.answers.map((answer, place) => {
          const isChosen = place === chosen;
          return (
            <View key={answer} style={style.place}>
              <TouchableOpacity
                role="radio"
                aria-checked={isChosen}
                onPress={() => onChoose(place)}
                style={[style.answer, isChosen && (isJudged ? judged : style.chosen)]}
              >
                <Text style={style.text}>{answer}</Text>
              </TouchableOpacity>
              {isChosen && isWrong && <ErrorText style={style.tip}>{tip}</ErrorText>}
            </View>
          );
        })}
      </View>
      {isRight && (
        <Text role="status" style={style.why}>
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
  place: { gap: 8 },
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
  // Not the colours of rising and falling prices, which users may turn round.
  right: { borderColor: t.green, backgroundColor: `${t.green}26` },
  wrong: { borderColor: t.error, backgroundColor: `${t.error}26` },
  text: { ...font.body, color: t.accent },
  tip: { ...font.label, color: t.error },
  why: { ...font.body, color: t.secondary },
}));
