/*
 * Shows the questions of the quiz in random order, collects one answer for each and judges them
 * together. Answers are stored by `qIndex`, which ties together the shuffled order, the chosen
 * answers and the check. The button is disabled until all questions are answered. A wrong result
 * keeps the questions open with explanations, while a right one replaces the page with a message
 * that leads to the product list.
 */
import { useRef, useState } from 'react';
import { ScrollView, Text } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { QuizQuestion } from '@/component/choice/QuizQuestion';
import { LinkButton } from '@/component/form/LinkButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageFooter } from '@/component/page/PageFooter';
import { ErrorText } from '@/component/text/ErrorText';
import { checkAnswer, shuffle } from '@/earn/dual/products/exam';
import { openDualIntro, openDualProducts } from '@/earn/screens/dual/products/openers';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { report } from '@/network/report/analytics';
import { useExam } from './useExam';

/** Voluntary quiz about dual investments. Passing it isn't required for investing. */
export default function DualInvestExam() {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const exam = useExam();
  // Indexes instead of questions, whose texts change with the language.
  const [order] = useState(() => shuffle(exam.map(({ qIndex }) => qIndex)));
  // Looks up the current texts for the stored order: with [2, 0, 3, 1], the question with `qIndex`
  // 2 comes first. A change of language thus translates the questions without moving them.
  const questions = order.flatMap((index) => exam.filter(({ qIndex }) => qIndex === index));
  // Keys are `qIndex` values, not positions on the screen. A missing key means that the question
  // is unanswered.
  const [answers, setAnswers] = useState<Readonly<Partial<Record<number, number>>>>({});
  // Stays 'wrong' after the first failed check, even if answers change, so the questions remain
  // judged until the user passes.
  const [state, setState] = useState<'asked' | 'wrong' | 'passed'>('asked');
  const page = useRef<ScrollView>(null);
  // Calculated with each rendering, so it follows the answers before the button is pressed. The
  // error text disappears as soon as they are right, but passing still takes another press.
  const [isRight, givenAnswers] = checkAnswer(answers, exam);
  // Failed attempts are reported too. Scrolling to the top brings the result into view, as the
  // button is below the questions.
  const check = () => {
    report('dual_exam', { answers: givenAnswers, isRight });
    setState(isRight ? 'passed' : 'wrong');
    page.current?.scrollTo({ y: 0 });
  };
  if (state === 'passed')
    return (
      <SignedInPage title={st('dual_exam_title')}>
        <EmptyComponent
          drawing="coins"
          text={st('dual_exam_passed')}
          buttonText={st('dual_list_all')}
          onPress={() => openDualProducts()}
          style={style.passed}
        />
      </SignedInPage>
    );
  // Compares with undefined because 0, the index of a first answer, is a valid choice but falsy.
  const isComplete = exam.every(({ qIndex }) => answers[qIndex] !== undefined);
  return (
    <SignedInPage title={st('dual_exam_title')}>
      <ScrollView ref={page} contentContainerStyle={style.content}>
        {state === 'wrong' && !isRight ? (
          <ErrorText style={style.wrong}>{st('dual_exam_wrong')}</ErrorText>
        ) : (
          <Text style={style.text}>{st('dual_exam_text', { count: exam.length })}</Text>
        )}
        {questions.map((item) => (
          <QuizQuestion
            key={item.qIndex}
            item={item}
            chosen={answers[item.qIndex]}
            onChoose={(answer) => setAnswers({ ...answers, [item.qIndex]: answer })}
            tip={item.explanation}
            isJudged={state === 'wrong'}
          />
        ))}
        <LinkButton text={st('dual_intro_open')} onPress={() => void openDualIntro()} />
      </ScrollView>
      <PageFooter>
        <PrimaryButton title={st('dual_exam_check')} isDisabled={!isComplete} onPress={check} />
      </PageFooter>
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 32, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  text: { ...font.body, color: t.secondary },
  wrong: { ...font.body, fontWeight: '600', color: t.error },
  passed: { paddingTop: 96, paddingHorizontal: 16 },
}));
