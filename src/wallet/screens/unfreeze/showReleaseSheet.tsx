/*
 * Shows a sheet with the questionnaire for the release of one frozen record, and submits the
 * answers. The questions come from `questionnaireOf`, the answers are collected in the state of
 * `ReleaseSheet`, and `requestRelease` sends them. Its outcome decides whether the sheet closes or
 * stays open for another try.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { Radio } from '@/component/choice/choiceList';
import { FormField } from '@/component/form/FormField';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { PageLoading } from '@/component/loading/PageLoading';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useQuery } from '@/network/query/useQuery';
import { AlreadyAnsweredError, type Answers, questionnaireOf, requestRelease } from './frozenRecords';

/** Questions that the user has to answer for the release of frozen coins. */
const ReleaseSheet = ({ id }: { id: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { data, isLoading, error, refetch } = useQuery(questionnaireOf(id));
  // Holds the key of the chosen option for a choice, and the typed text for other questions. An
  // unanswered question has no entry. The answers are lost when the sheet closes.
  const [answers, setAnswers] = useState<Answers>({});
  // The lock key of `requestRelease`.
  const isBusy = useBusy(`frozen/${id}`);
  // The check of the length is needed because `every` is true for an empty list, which would
  // enable the button without questions. Answers of spaces count as missing: with two questions,
  // "Savings" and "  " leave the button disabled.
  const isComplete = Boolean(data?.length) && data?.every(({ key }) => answers[key]?.trim());
  const submit = () =>
    void requestRelease(id, answers, (outcome) => {
      reportOutcome($st('unfreeze_submitted'))(outcome);
      // A rejection with `AlreadyAnsweredError` means that the server already has answers, so
      // sending them again is pointless and the sheet closes as after a success. After other
      // outcomes it stays open and keeps what the user entered.
      const isAnswered =
        outcome.status === 'accepted' ||
        (outcome.status === 'rejected' && outcome.error instanceof AlreadyAnsweredError);
      if (isAnswered) appSheet.dismiss();
    });
  // Has to stay below the hooks, as React needs the same hooks in the same order on each render.
  if (isLoading) return <PageLoading />;
  return (
    <SheetFrame
      title={st('unfreeze_ask')}
      onClose={() => appSheet.dismiss()}
      keyboardShouldPersistTaps="handled"
      actions={[{ text: st('unfreeze_submit'), onPress: submit, disabled: !isComplete, loading: isBusy }]}
    >
      {data ? (
        <View style={style.questions}>
          {/* The server has no questions about some coins. */}
          {data.length === 0 && <Text style={style.text}>{st('unfreeze_none_but_frozen')}</Text>}
          {data.map(({ key, text, isChoice, options }) =>
            isChoice ? (
              <View key={key} style={style.question}>
                <Text style={style.text}>{text}</Text>
                <Radio
                  items={options}
                  defaultKey={answers[key] ?? ''}
                  onChange={(answer) => setAnswers({ ...answers, [key]: answer })}
                />
              </View>
            ) : (
              <View key={key} style={style.question}>
                <Text style={style.text}>{text}</Text>
                <FormField
                  label={st('unfreeze_answer')}
                  value={answers[key] ?? ''}
                  onChange={(answer) => setAnswers({ ...answers, [key]: answer })}
                  autoCapitalize="sentences"
                  maxLength={500}
                />
              </View>
            ),
          )}
        </View>
      ) : (
        <InlineRetry error={error} onRetry={refetch} />
      )}
    </SheetFrame>
  );
};

export const showReleaseSheet = (id: string) => appSheet.push({ content: <ReleaseSheet id={id} /> });

const styles = createStyles((t) => ({
  questions: { gap: 24 },
  question: { gap: 12 },
  text: { ...font.body, fontWeight: '600', color: t.accent },
}));
