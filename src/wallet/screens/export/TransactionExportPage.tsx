/*
 * Lets the user request a file of transactions for a range of days, and follows its creation.
 * `Form` holds the range and sends it with `applyTransaction`, while `useTransactionRecord`
 * supplies the latest export and polls it while it is pending. The two meet in the query of
 * `exportRecord`: reloading it after a request is what makes the new file appear in
 * `TransactionStateView` and blocks the button.
 */
import CircleHelp from 'lucide-react-native/icons/circle-question-mark';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { catchError, tap } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { displayAccount } from '@/account/state/displayAccount';
import { SignedInPage } from '@/account/views/SignedInPage';
import { type Translate, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { VButton, VButtonType } from '@/component/button/VButton';
import { showDayChoice } from '@/component/date/DayChoice';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormError } from '@/component/form/FormError';
import { NavigationRight } from '@/component/header/navigationParts';
import { Card, CardItem } from '@/component/layout/Card';
import { Commons } from '@/component/link/Commons';
import { PageFooter } from '@/component/page/PageFooter';
import { showErrorToast, toast } from '@/component/toast/toast';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { daysBetween, startOfDay } from '@/network/date/days';
import { queries } from '@/network/query/queries';
import {
  applyTransaction,
  checkFilePending,
  exportRecord,
  type ExportRecord,
  useTransactionRecord,
} from './transactionExport';

/** The text `transaction_export_too_long` contains the same number. */
const maxDays = 366;

/** Explains where the file appears. */
const TransExportDialog = {
  // Takes `st` as a parameter because a plain function that runs on a press can't call the
  // `useStr` hook.
  show: (st: Translate) =>
    showExplanation({
      title: st('transaction_export_title'),
      content: st('transaction_export_content'),
    }),
};

/** By status. Files with other statuses aren't shown. */
const stateTitles = new Map<unknown, 'transaction_export_pending' | 'transaction_export_ready'>([
  ['pending', 'transaction_export_pending'],
  ['success', 'transaction_export_ready'],
]);

/**
 * State and period of the latest export. The button to open the file needs both the status
 * "success" and a URL.
 */
const TransactionStateView = ({ latestExport }: { latestExport: ExportRecord }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const { status, url, start_time, end_time } = latestExport;
  const title = stateTitles.get(status);
  // Has to stay below the hooks, as React requires the same hooks in each render, and the status
  // can change between renders.
  if (!title) return null;
  return (
    <View style={style.state}>
      <Text role="status" style={style.stateTitle}>
        {st(title)}
      </Text>
      <Text style={style.small}>{`${year_day(start_time)} – ${year_day(end_time)}`}</Text>
      {status === 'success' && url && (
        <VButton
          text={st('transaction_export_open')}
          onPress={() => Commons.openURL(url)}
          style={style.open}
        />
      )}
    </View>
  );
};

/**
 * The range is kept as two timestamps, each the start of a day, and both days are included.
 * Problems are derived from it in each render rather than stored, so they can't get out of step
 * with it.
 */
const Form = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const account = useAccountInfo();
  const [, latestExport] = useTransactionRecord();
  // Read once, so that the default range and the last day offered by the day choice stay the same
  // while the form is mounted.
  const [today] = useState(() => startOfDay(now()));
  const [range, setRange] = useState({ start: startOfDay(today, -30), end: today });
  const [isSending, setSending] = useState(false);
  // Both ends count, hence the 1: the same day twice gives 1 day, and the default range, which
  // starts 30 days before today, gives 31. A start one day after the end gives 0, which
  // `rangeProblem` reports as the wrong order.
  const days = daysBetween(range.start, range.end) + 1;
  const rangeProblem = () => {
    if (days < 1) return st('transaction_export_order');
    return days > maxDays ? st('transaction_export_too_long') : undefined;
  };
  // Shown by `FormError`, and disables the button. Exactly 366 days are still accepted, so a whole
  // leap year fits.
  const problem = rangeProblem();

  const names = { start: st('transaction_export_from'), end: st('transaction_export_to') };
  const choose = (kind: keyof typeof range) => () =>
    showDayChoice({
      title: names[kind],
      chosen: new Date(range[kind]),
      last: new Date(today),
      // Replaces one end and keeps the other, without moving it. The start can therefore come
      // after the end, which is reported below the fields.
      onChoose: (day) => setRange({ ...range, [kind]: day.getTime() }),
    });
  // Sends the range and keeps the button loading until the outcome is known. `tap` comes before
  // `catchError`, so the value with which a handled error ends doesn't trigger the success
  // message. `checkFilePending` returns false instead of throwing, so its own failure doesn't
  // reach `subscribe`, which has no error handler.
  const request = () => {
    setSending(true);
    // The end is the last millisecond of the chosen day: the start of the following day minus 1.
    // With `range.end` itself, the transactions of the last day would be left out.
    const times = { start_time: range.start, end_time: startOfDay(range.end, 1) - 1 };
    applyTransaction(times)
      .pipe(
        tap(() => {
          toast(st('transaction_export_requested'));
          // Loads the new export, whose pending status starts the polling. Nothing waits for this
          // reload.
          void queries.refresh(exportRecord.key);
        }),
        // A file can be in preparation despite the error: the response was lost, or another device has requested one. The page then
        // shows that instead.
        catchError(async (error: unknown) => {
          // Also reloads the record, so a pending file appears on the page by itself. The check
          // can take up to 3 seconds, and the button stays loading during it.
          if (!(await checkFilePending())) showErrorToast(error);
        }),
      )
      .subscribe()
      .add(() => setSending(false));
  };
  // A pending export disables the button, so this page doesn't request a second file meanwhile.
  // Polling enables it again once the status changes.
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <ChoiceField label={names.start} value={year_day(range.start)} onPress={choose('start')} />
        <ChoiceField label={names.end} value={year_day(range.end)} onPress={choose('end')} />
        <FormError text={problem} />
        <Card>
          <CardItem
            title={st('transaction_export_account')}
            // `true` masks the address.
            subTitle={displayAccount(account, true)}
          />
        </Card>
        <Text style={style.small}>{st('transaction_export_tip')}</Text>
        {latestExport && <TransactionStateView latestExport={latestExport} />}
      </ScrollView>
      <PageFooter>
        <VButton
          type={VButtonType.primary}
          text={st('transaction_export_confirm')}
          disabled={problem !== undefined || latestExport?.status === 'pending'}
          loading={isSending}
          onPress={request}
        />
      </PageFooter>
    </>
  );
};

/**
 * Exports all transactions of a period as a file. The server takes a while to create it. Below the form, the page shows the state
 * of the latest export, and a button to open its file.
 */
export default function TransactionExportPage() {
  const st = useStr();
  const theme = useTheme();
  // `Form` is a component of its own, so its hooks run only when `SignedInPage` renders its
  // children.
  return (
    <SignedInPage
      title={st('withdraw_export')}
      right={
        <NavigationRight
          icon={<CircleHelp size={20} color={theme.accent} />}
          label={st('transaction_export_title')}
          onPress={() => TransExportDialog.show(st)}
        />
      }
    >
      <Form />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 16, padding: 16 },
  small: { ...font.label, color: t.secondary },
  note: { marginTop: -12, ...font.label, color: t.secondary },
  state: { gap: 4, marginTop: 8, padding: 16, borderRadius: corner.card, backgroundColor: t.bgInfo },
  stateTitle: { ...font.large, fontWeight: '600', color: t.accent },
  open: { marginTop: 8 },
}));
