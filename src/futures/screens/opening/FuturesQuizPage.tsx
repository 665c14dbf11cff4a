/*
 * Walks the user through quiz questions one by one and opens the futures account after the last.
 * `FuturesQuizPage` holds the place in the quiz and the chosen answer; `Question` keeps no state
 * and only draws them and reports taps. The footer button stays disabled while the chosen answer
 * differs from the right one, so a wrong choice has to be changed before going on. On the last
 * question the same button calls `openAccount` instead of moving ahead.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MainButton } from '@/component/button/MainButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingView } from '@/component/view/LoadingView';
import { useEnableFuturesAccount } from './useEnableFuturesAccount';
import { type QuizItem, useQuizConfig } from './useQuizConfig';

interface QuestionProps {
  item: QuizItem;
  /**
   * The place of the answer in `item.answers`, counted from 0, and `undefined` until the first
   * tap.
   */
  chosen?: number;
  onChoose: (answer: number) => void;
}

/** A wrong answer explains itself at once, and the next tap mends it. */
const Question = ({ item, chosen, onChoose }: QuestionProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // Compares places, not texts, so `correct` counts from 0 as well: with `correct` 2 the third
  // answer is the right one. The explanation shows in one of two spots: under the tapped answer
  // when that is wrong, below the whole group when it is right.
  const isRight = chosen === item.correct;
  return (
    <View style={style.question}>
      <Text role="heading" style={style.title}>
        {item.question}
      </Text>
      <View role="radiogroup" aria-label={item.question} style={style.answers}>
        {item.answers.map((answer, place) => {
          // Only the tapped answer is coloured. A wrong tap therefore doesn't give away which of
          // the others is right.
          const isChosen = place === chosen;
          return (
            <View key={answer} style={style.place}>
              <TouchableOpacity
                role="radio"
                aria-checked={isChosen}
                onPress={() => onChoose(place)}
                style={[style.answer, isChosen && (isRight ? style.right : style.wrong)]}
              >
                <Text style={style.text}>{answer}</Text>
              </TouchableOpacity>
              {isChosen && !isRight && (
                <Text role="alert" style={style.tip}>
                  {st('futures_quiz_wrong', { why: item.explanation })}
                </Text>
              )}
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

/** A few questions about what futures can cost. Who has answered them opens the account. */
export const FuturesQuizPage = ({ onOpened }: { onOpened: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { loading, quizItems } = useQuizConfig();
  const openAccount = useEnableFuturesAccount({ onSuccess: onOpened });
  const [index, setIndex] = useState(0);
  // Belongs to the question at `index`, so the two have to change together.
  const [chosen, setChosen] = useState<number>();
  // `undefined` while there are no items, for example before they have loaded; the question and
  // its counter are left out then.
  const item = quizItems[index];
  // With 3 questions this turns true at index 2, as 2 + 1 >= 3. It is also true for an empty list,
  // which is why the button's title looks at `loading` too: otherwise it would offer to open the
  // account while the questions load.
  const isLast = index + 1 >= quizItems.length;

  const goOn = () => {
    if (isLast) void openAccount();
    else {
      setIndex(index + 1);
      // Without this the old place would carry over: answer 1 of the last question would appear as
      // already tapped in the next one, and would enable the button if 1 happened to be right
      // there.
      setChosen(undefined);
    }
  };

  return (
    <AccountFormPage
      title={st('futures_quiz_title')}
      footer={
        <MainButton
          title={st(isLast && !loading ? 'futures_quiz_open' : 'futures_quiz_next')}
          isDisabled={loading || chosen !== item?.correct}
          onPress={goOn}
        />
      }
    >
      <Text style={style.why}>{st('futures_quiz_intro')}</Text>
      {loading && <LoadingView style={style.loading} />}
      {item && (
        <View style={style.step}>
          <Text style={style.index}>
            {index + 1}
            <Text style={style.count}>{` / ${quizItems.length}`}</Text>
          </Text>
          <Question key={index} item={item} chosen={chosen} onChoose={setChosen} />
        </View>
      )}
    </AccountFormPage>
  );
};

/**
 * The `26` put after two of the colours is a hexadecimal alpha, 38 of 255 or about 15 %. It works
 * only while those theme colours are six-digit hex strings.
 */
const styles = createStyles((t) => ({
  loading: { height: 200 },
  step: { gap: 8 },
  index: { fontSize: 26, lineHeight: 32, fontWeight: '600', color: t.accent },
  count: { fontSize: 12, lineHeight: 16, fontWeight: '400', color: t.secondary },
  question: { gap: 16 },
  title: { fontSize: 15, lineHeight: 22, fontWeight: '600', color: t.accent },
  answers: { gap: 12 },
  place: { gap: 8 },
  answer: {
    minHeight: 60,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: t.frame,
  },
  // Not the colours of rising and falling prices, which users may turn round.
  right: { borderColor: t.green, backgroundColor: `${t.green}26` },
  wrong: { borderColor: t.error, backgroundColor: `${t.error}26` },
  text: { fontSize: 14, lineHeight: 20, color: t.accent },
  tip: { fontSize: 12, lineHeight: 16, color: t.error },
  why: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
