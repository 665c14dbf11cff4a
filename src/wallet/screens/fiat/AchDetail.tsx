/*
 * Shows one of three stages of the application for bank transfers, depending on its status: the
 * form, a notice to wait, or the account details. The status comes from a query that repeats every
 * 10 seconds while the page is active, so the page moves on without any action by the user.
 * `AddressForm` refreshes the same query after sending, which replaces the form sooner.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Clock from 'lucide-react-native/icons/clock';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { StepBar } from '@/component/progress/StepBar';
import { useQuery } from '@/network/query/useQuery';
import { achApplication } from '@/wallet/fiat/achApplication';
import { AchTermsList } from './AchTermsList';
import { AddressForm as ApplicationForm } from './AddressForm';
import { BankDetailRows } from './BankDetailRows';
import { forSignedIn } from './forSignedIn';
import { LoadingOrError } from './LoadingOrError';
import { Section } from './Section';

/**
 * Until the first response arrives, `LoadingOrError` takes the place of the content. An error is
 * passed on only while there is no data, so a failed repetition doesn't hide a stage that is
 * already displayed.
 */
const Ach = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { green, secondary } = useTheme();
  const { data, error, refetch } = useQuery({
    ...achApplication,
    enabled: usePageActive(),
    refetchInterval: 10_000,
  });
  // Both statuses render the same component in the same place, so entries survive each repetition
  // of the query. Once the status is "pending", the form unmounts, and its answers start empty if
  // the application is then rejected.
  if (data?.status === 'none' || data?.status === 'rejected')
    return <ApplicationForm {...data} isRejected={data.status === 'rejected'} />;
  // The bar is at step 1 of 2 while the application is pending, and at step 2 once it has passed.
  return (
    <AccountFormPage title={st('ach_deposit_title')}>
      {data && <StepBar label={st('ach_deposit_title')} step={data.status === 'passed' ? 2 : 1} count={2} />}
      {!data && <LoadingOrError error={error} onRetry={refetch} />}
      {data?.status === 'pending' && (
        <View role="status" style={style.waiting}>
          <Clock size={72} strokeWidth={1.5} color={secondary} />
          <Text style={style.title}>{st('answers_being_read')}</Text>
        </View>
      )}
      {data?.details && (
        <View style={style.passed}>
          <CircleCheck size={20} color={green} />
          <Text style={style.text}>{st('ach_deposit_passed')}</Text>
        </View>
      )}
      {data?.details && (
        <Section title={st('ach_deposit_details')} text={st('ach_deposit_details_text')}>
          <BankDetailRows bank={data.details} />
          {data.terms && <AchTermsList terms={data.terms} />}
        </Section>
      )}
    </AccountFormPage>
  );
};

/** Transfers in US dollars from a bank in the United States: an application first, and then the account details. */
export default forSignedIn('ach_deposit_title', Ach);

const styles = createStyles((t) => ({
  passed: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  waiting: { alignItems: 'center', gap: 12, paddingTop: 48 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
