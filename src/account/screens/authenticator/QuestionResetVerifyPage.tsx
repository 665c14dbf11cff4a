/*
 * Collects answers to security questions and sends them through the step request that asked for
 * them. All answers live in one state object, which fields and sheets change through
 * `updateAnswers`; `submit` turns it into text with `createQuestions` and passes that to
 * `request.verify`. The outcome arrives as new props: a new `request`, with a `rejection`, makes
 * the form ready for another attempt.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import type { StepRequest } from '@/account/verification/StepRequest';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormError } from '@/component/form/FormError';
import { FormField } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { now } from '@/network/clock/now';
import { CoinSheet } from './CoinSheet';
import { ChoiceQuestion, Question } from './Question';
import {
  ContactType,
  createQuestions,
  hasAnswer,
  registrationPeriods,
  type ResetAnswers,
} from './questionAnswers';
import { ResetTipIndex, showResetTip } from './showResetTip';
import { TimeHorizonOption } from './TimeHorizonOption';

interface ContactChoice {
  id: ContactType;
  title: string;
}

/**
 * Ids double as titles, as they are names of services. Only `Others` is a plain word and needs a
 * translation.
 */
export const useContactTypeList = (): ContactChoice[] => {
  const st = useStr();
  return Object.values(ContactType).map((id) => ({
    id,
    title: id === ContactType.Others ? st('dual_v2_coin_fm_details_other') : id,
  }));
};

interface Props {
  /** The account whose authenticator is reset. */
  account: string;
  /** The server's request for the answers. If it rejects them, it sends a new request. */
  request: StepRequest;
  /** Why the last answers were rejected. */
  rejection?: string;
}

/**
 * `period`, `product` and `contactType` are left out, because undefined marks a selection that was
 * not made. Empty texts count as unanswered too, so this object sends nothing.
 */
const emptyAnswers: ResetAnswers = {
  nickname: '',
  coin: '',
  // The user's id at the identity service, from the email about the identity check.
  applicantId: '',
  otherContactType: '',
  contactAccount: '',
};

/** Security questions about the account. */
export const QuestionResetVerifyPage = ({ account, request, rejection }: Props) => {
  const st = useStr();
  const contactTypes = useContactTypeList();
  // Computed once, so the ranges don't move with the clock between renders. The selected option is
  // recognized by its `start`, which must therefore stay the same while the form is open.
  const [periods] = useState(() => registrationPeriods(now()));
  // The label of the chosen option, kept only for display. The answer itself is `answers.period`.
  const [periodText, setPeriodText] = useState<string>();
  const [answers, setAnswers] = useState(emptyAnswers);
  const [answeredRequest, setAnsweredRequest] = useState<StepRequest>();
  // Compares object identity: after `submit` the form is loading until the parent passes a
  // different request object, so no flag has to be reset. A rejection must therefore come with a
  // new object, or the button would keep loading.
  const isLoading = answeredRequest === request;
  // Merges into the latest state, so that changes made in quick succession don't overwrite each
  // other. Fields that become hidden keep their values, and `createQuestions` drops what doesn't
  // apply: after "grid" with BTC, switching to "none" sends "none", and switching on to "futures"
  // sends "futures:BTC".
  const updateAnswers = (changes: Partial<ResetAnswers>) =>
    setAnswers((previous) => ({ ...previous, ...changes }));
  const { period, product, contactType } = answers;
  // One answer is enough, but a product other than "none" counts only with its coin: "grid" alone
  // leaves the button disabled.
  const canSubmit = hasAnswer(answers);

  // The server receives the id with the coin, such as "spot:BTC", or only "none".
  const products = [
    { id: 'spot', title: st('reset_product_spot') },
    { id: 'grid', title: st('reset_product_bots') },
    { id: 'futures', title: st('reset_product_futures') },
    { id: 'earn', title: st('reset_product_earn') },
    { id: 'none', title: st('reset_product_none') },
  ];

  // The sheet's content is created at the press and holds the `period` of that moment. The mark
  // doesn't have to follow a new choice, because choosing closes the sheet.
  const choosePeriod = () =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('reset_question_period')}
          onClose={appSheet.dismissAll}
          content={
            <View role="radiogroup" aria-label={st('reset_question_period')}>
              {periods.map(({ start, end }, index) => (
                <TimeHorizonOption
                  key={start}
                  startTimestamp={start}
                  endTimestamp={end}
                  index={index}
                  optionsNumber={periods.length}
                  selected={start === period?.start}
                  onPress={(_start, _end, label) => {
                    // The option passes back the timestamps it was given, so its first two
                    // arguments equal `start` and `end` and are ignored.
                    updateAnswers({ period: { start, end } });
                    setPeriodText(label);
                    appSheet.dismissAll();
                  }}
                />
              ))}
            </View>
          }
        />
      ),
    });

  // No sheet for the product "none": the field that opens this one is shown only for products that
  // need a coin.
  const chooseCoin = () =>
    appSheet.push({
      content: (
        <CoinSheet
          coin={answers.coin}
          onChoose={(coin) => {
            updateAnswers({ coin });
            appSheet.dismissAll();
          }}
        />
      ),
    });

  // Marks the request as answered before verifying it, so each request object is answered at most
  // once, and the old rejection disappears while the new answers are checked.
  const submit = () => {
    keyboardDismiss();
    if (!canSubmit || isLoading) return;
    setAnsweredRequest(request);
    request.verify({ questions: createQuestions(account, answers) });
  };

  return (
    <VerifyLayout title={st('reset_questions_title')}>
      <View>
        <LinkButton
          text={st('authenticator_questions_title')}
          onPress={() => showResetTip(ResetTipIndex.resetQuestion)}
        />
      </View>
      <Question text={st('reset_question_period')}>
        <ChoiceField
          label={st('reset_choose')}
          name={st('reset_question_period')}
          value={periodText}
          onPress={choosePeriod}
        />
      </Question>
      <Question text={st('reset_question_nickname')}>
        <FormField
          label={st('reset_nickname_unsure')}
          value={answers.nickname}
          onChange={(nickname) => updateAnswers({ nickname })}
        />
      </Question>
      <ChoiceQuestion
        text={st('reset_question_product')}
        choices={products}
        chosen={product}
        onChoose={(id) => updateAnswers({ product: id })}
      >
        {product !== undefined && product !== 'none' && (
          <ChoiceField label={st('reset_coin')} value={answers.coin || undefined} onPress={chooseCoin} />
        )}
      </ChoiceQuestion>
      <Question text={st('reset_question_applicant')}>
        <FormField
          label={st('reset_applicant_hint')}
          value={answers.applicantId}
          onChange={(applicantId) => updateAnswers({ applicantId })}
        />
      </Question>
      <ChoiceQuestion
        text={st('reset_question_contact')}
        choices={contactTypes}
        chosen={contactType}
        onChoose={(id) => updateAnswers({ contactType: id })}
      >
        {contactType === ContactType.Others && (
          <FormField
            label={st('reset_contact_other')}
            value={answers.otherContactType}
            onChange={(otherContactType) => updateAnswers({ otherContactType })}
          />
        )}
        {contactType !== undefined && (
          <FormField
            label={st('reset_contact_account')}
            value={answers.contactAccount}
            onChange={(contactAccount) => updateAnswers({ contactAccount })}
          />
        )}
      </ChoiceQuestion>
      <FormError text={isLoading ? undefined : rejection} />
      <VButton
        type={VButtonType.primary}
        text={st('reset_send_answers')}
        disabled={!canSubmit}
        loading={isLoading}
        onPress={submit}
      />
    </VerifyLayout>
  );
};
