/*
 * Shows a warning with a link to the announcement that explains it, and a button to acknowledge
 * it.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { LinkAlertView } from '@/component/alert/LinkAlertView';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** Says why the profit of lent money isn't paid out where the user lives. */
export default function TrialClosedSheet({ onDone }: { onDone: () => void }) {
  const st = useStr();
  // Ends the sheet before navigating, so that it doesn't stay open over the page. The path comes
  // from the translations, so it can differ by language.
  const read = () => {
    onDone();
    navigate('link', {
      url: getHostConfig().webHost + st('trial_fund_activity_adjustment_announcement_url'),
    });
  };
  return (
    <LinkAlertView
      theme={useTheme()}
      title={st('warning')}
      content={st('trial_fund_interest_has_recovered')}
      linkName={st('trial_fund_activity_adjustment_announcement')}
      onLink={read}
      actions={[{ text: st('got_it_title') }]}
      onDismiss={onDone}
    />
  );
}
