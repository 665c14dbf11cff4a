/*
 * Steps the user through the quiz one question at a time and opens the account after the last one.
 * `useQuizConfig` supplies the questions, `index` and `selectedAnswer` hold the progress, and the
 * footer button stays disabled until the chosen answer is the correct one. The last press runs
 * `useEnableFuturesAccount`, which calls `onOpened` only on success, so after a failure the page
 * stays as it is and the button can be pressed again.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { QuizQuestion } from '@/component/choice/QuizQuestion';
import { LoadingView } from '@/component/loading/LoadingView';
import { useEnableFuturesAccount } from './useEnableFuturesAccount';
import { useQuizConfig } from './useQuizConfig';

/** A quiz about the risks of futures. Completing it opens the account. */
export const FuturesQuizPage = ({ onOpened }: { onOpened: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `quizItems` is empty only while loading: if the request fails, built-in questions replace the server's.
  const { loading, quizItems } = useQuizConfig();
  const openAccount = useEnableFuturesAccount({ onSuccess: onOpened });
  const [index, setIndex] = useState(0);
  // Index into the answers of the current question, or undefined before a choice. While loading,
  // this and `item?.correct` are both undefined and thus equal, so the button needs its own check
  // of `loading`.
  const [selectedAnswer, setSelectedAnswer] = useState<number>();
  const item = quizItems[index];
  // With three questions, index 2 gives 3 >= 3. An empty list gives 1 >= 0, also true, which is
  // why the button title checks `loading` too.
  const isLast = index + 1 >= quizItems.length;

  const showNext = () => {
    if (isLast) void openAccount();
    else {
      setIndex(index + 1);
      // An index kept from the previous question could match the next question's `correct` and
      // enable the button before the user has answered.
      setSelectedAnswer(undefined);
    }
  };

  return (
    <AccountFormPage
      title={st('assets_futures_open')}
      footer={
        <PrimaryButton
          title={st(isLast && !loading ? 'assets_futures_open' : 'futures_quiz_next')}
          isDisabled={loading || selectedAnswer !== item?.correct}
          onPress={showNext}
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
          <QuizQuestion
            key={index}
            isNext={index > 0}
            item={item}
            chosen={selectedAnswer}
            onChoose={setSelectedAnswer}
            tip={st('futures_quiz_wrong', { why: item.explanation })}
          />
        </View>
      )}
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  loading: { height: 200 },
  step: { gap: 8 },
  index: { ...font.figure, fontWeight: '600', color: t.accent },
  count: { ...font.label, fontWeight: '400', color: t.secondary },
  why: { ...font.body, color: t.secondary },
}));
