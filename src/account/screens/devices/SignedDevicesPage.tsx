/*
 * Lists the devices of an account in two sections, the current one and the others, and leads to
 * signing them out. `useSignedDevices` supplies the list with its loading state, while
 * `useDeviceSignOut` handles the taps on a card or on the action for all. The two are linked by
 * `isRevoking`: the list hook gets false while devices are being signed out and true again
 * afterwards. A list that has loaded stays on screen if a later reload fails.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { describeFailure } from '@/account/errors/describeFailure';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { DeviceCardView } from './DeviceCardView';
import { useDeviceSignOut } from './useDeviceSignOut';
import { useSignedDevices } from './useSignedDevices';

interface SectionProps {
  title: string;
  /** An action for the whole list. */
  action?: { text: string; onPress: () => void };
  children: ReactNode;
}

const Section = ({ title, action, children }: SectionProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {action && <ForwardLink isSubtle {...action} />}
      </View>
      {children}
    </View>
  );
};

/**
 * Separate from the page, so that the loading or error view replaces only the content and the page
 * keeps its title.
 */
const Devices = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { isRevoking, showDevice, askForAll } = useDeviceSignOut();
  // Reloads the list after devices were signed out.
  const { loading, isFetching, deviceList, error, refresh } = useSignedDevices(!isRevoking);
  // Both arrays are read without a check, so `deviceList` has to contain them even before anything
  // has loaded.
  const { current_device, logged_device } = deviceList;

  // The current device is always in the list, so an empty list hasn't loaded.
  if (!current_device.length && !logged_device.length)
    return (
      <PageLoadingOrError
        isLoading={loading}
        text={st('logged_device_get_list_error')}
        error={describeFailure(st, error)}
        onRetry={refresh}
      />
    );
  // After an error and while it is reloaded, the list is an earlier one, which may lack new devices.
  const emptyText = error ? st('logged_device_get_list_error') : !isFetching && st('device_none');
  // Without other devices, the second section has no action, and its text depends on the state:
  // the error if there is one, nothing during a reload, and otherwise that there are none.
  return (
    <>
      <Section title={st('device_this')}>
        {current_device.map((device) => (
          <DeviceCardView
            key={device.token_id}
            device={device}
            onPress={() => showDevice(device, { isCurrent: true })}
          />
        ))}
      </Section>
      <Section
        title={st('device_others')}
        action={logged_device.length ? { text: st('device_all'), onPress: askForAll } : undefined}
      >
        <Text style={style.tip}>{logged_device.length ? st('device_tip') : emptyText}</Text>
        {logged_device.map((device) => (
          <DeviceCardView
            key={device.token_id}
            device={device}
            onPress={() => showDevice(device, { isCurrent: false })}
          />
        ))}
      </Section>
    </>
  );
};

/** Devices on which the account is signed in. */
export default function SignedDevicesPage() {
  const st = useStr();
  return (
    <AccountFormPage title={st('device_title')}>
      <Devices />
    </AccountFormPage>
  );
}

/**
 * The minimum height keeps both section headers equally tall, whether or not they contain a link.
 */
const styles = createStyles((t) => ({
  section: { gap: 8 },
  header: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  tip: { ...font.label, color: t.secondary },
}));
