import { useState } from 'react';
import { Text } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { useFormDraft } from '@/component/form/FormScope';
import { queries } from '@/network/query/queries';
import {
  achApplication,
  type AchTerms,
  applyForAch,
  findApplication,
  type ValidationAnswer,
  type ValidationQuestion,
} from '@/wallet/fiat/achApplication';
import { type Person, personKeys } from '@/wallet/fiat/personFields';
import { AchTermsList } from './AchTermsList';
import { PersonForm, usePersonCheck } from './PersonForm';
import { useIdentityDefaults } from './useIdentityDefaults';
import { ValidationList } from './ValidationList';

const applicationLockKey = 'bank/ach';
/** Chosen on a page or sheet. `useFormDraft` restores them after a reload, while text fields restore their own text. */
const selectedFields = ['country', 'expire_date'] as const;

interface Props {
  questions: readonly ValidationQuestion[];
  terms?: AchTerms;
  /** The previous application was rejected. */
  isRejected: boolean;
}

/** Application for transfers from banks in the United States. Despite its name, it asks for more than the address. */
export const AddressForm = ({ questions, terms, isRejected }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isBusy = useBusy(applicationLockKey);
  const [entered, setEntered] = useFormDraft(selectedFields, (): Person => ({}));
  // The country comes from the identity verification, until the user changes it.
  const { country } = useIdentityDefaults();
  const person = { ...entered, country: entered.country ?? country };
  const [answers, setAnswers] = useState<ValidationAnswer[]>([]);
  const { isComplete } = usePersonCheck(person, personKeys);
  const isAnswered = questions.every(
    (question) => answers.find(({ key }) => key === question.key)?.value.length,
  );
  const apply = async () => {
    await change({
      lockKey: applicationLockKey,
      kind: 'wallet.applyForBank',
      choice: { person, answers },
      precondition: noPrecondition('sends an application'),
      steps: (choice, { send }) =>
        send((id) => applyForAch(choice.person, choice.answers, id), findApplication),
      // Success needs no message, as the page then shows the pending application.
      onOutcome: (outcome) => {
        if (outcome.status !== 'accepted') reportOutcome()(outcome);
      },
    });
    // Once the application is pending, `AchDetail` replaces this form.
    void queries.refresh(achApplication.key);
  };
  return (
    <AccountFormPage
      title={st('ach_deposit_title')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('ach_deposit_apply')}
          disabled={!isComplete || !isAnswered}
          loading={isBusy}
          onPress={() => void apply()}
        />
      }
    >
      <Text style={style.text}>{st('ach_deposit_text')}</Text>
      {terms && <AchTermsList terms={terms} />}
      {isRejected && <FormError text={st('ach_deposit_rejected')} />}
      <PersonForm
        keys={personKeys}
        person={person}
        onChange={(part) => setEntered((current) => ({ ...current, ...part }))}
      />
      <ValidationList
        questions={questions}
        answers={answers}
        onChange={(answer) =>
          setAnswers((current) => [...current.filter(({ key }) => key !== answer.key), answer])
        }
      />
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));
