/*
 * Shows a row per host, the server's clock, and buttons that repeat the checks or copy their
 * results. `useHostChecks` owns the results, and each change renders the page again, so rows
 * switch from checking to their outcome one by one. The page only formats and translates what the
 * hook returns.
 */
import { setStringAsync } from 'expo-clipboard';
import Copy from 'lucide-react-native/icons/copy';
import { Pressable, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { Page } from '@/component/page/Page';
import { toast, toastError } from '@/component/toast/toast';
import { ExchangeClock } from './ExchangeClock';
import { NetworkDetectionContentInfo } from './NetworkDetectionContentInfo';
import { NetworkDetectionItem } from './NetworkDetectionItem';
import { useHostChecks } from './useHostChecks';

/** Connection status of all hosts, and which of them the app uses. */
export default function NetworkDetectionPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent: color } = useTheme();
  const { checks, checkAgain } = useHostChecks();
  // One pending host is enough to keep the button for a new run disabled.
  const isChecking = checks.some(({ state }) => state === 'checking');

  // Copies one line per host. Unlike the rows, these keep the scheme of the host and the
  // untranslated state.
  const copy = () => {
    // A host "a" that answered in 35 ms gives "a reachable 35". Without a time, `trim` removes the
    // space that would remain after the state.
    const lines = checks.map(({ host, state, time }) => `${host} ${state} ${time ?? ''}`.trim());
    setStringAsync(lines.join('\n')).then(
      () => toast(st('network.detection.copied')),
      (error) => toastError(error),
    );
  };

  // The scheme is cut for display only, while `key` keeps the full host. A time of 0 ms still
  // counts as a time, because only undefined gives "--".
  return (
    <Page title={st('network.detection.title')}>
      <NetworkDetectionItem
        title={st('network.detection.hosts')}
        contentView={checks.map(({ host, isInUse, state, time }) => (
          <NetworkDetectionContentInfo
            key={host}
            host={host.replace(/^\w+:\/\//, '')}
            contentTime={time === undefined ? '--' : st('network.detection.time', { ms: time })}
            contentStatus={st(`network.detection.${state}`)}
            currentUse={isInUse}
          />
        ))}
      />
      <ExchangeClock />
      <View style={style.buttons}>
        <View style={style.again}>
          <PrimaryButton title={st('network.detection.again')} onPress={checkAgain} isDisabled={isChecking} />
        </View>
        <Pressable role="button" aria-label={st('network.detection.copy')} onPress={copy} style={style.copy}>
          <Copy size={20} color={color} />
        </Pressable>
      </View>
    </Page>
  );
}

const styles = createStyles((t) => ({
  buttons: { flexDirection: 'row', gap: 12, padding: 16, marginTop: 8 },
  again: { flex: 1 },
  copy: {
    width: 48,
    height: 48,
    borderRadius: corner.control,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
}));
