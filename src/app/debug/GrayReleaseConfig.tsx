import { useState } from 'react';
import { View } from 'react-native';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/build/constants';
import { restart } from '@/platform/build/restart';
import { DebugSwitch } from './DebugSwitch';

const restartDelay = 1500;

/** Shows the message and restarts the app, if the platform allows it. Changes take effect at the next start. */
const showMessageAndRestart = async (message: string) => {
  if (!Constants.isAndroid) {
    toast(message);
    return;
  }
  toast(`${message};\n(Android端):${restartDelay}ms后将自动重启...`);
  await new Promise((resolve) => {
    setTimeout(resolve, restartDelay);
  });
  restart();
};

/** Enables features that are rolled out gradually. */
export const GrayReleaseConfig = () => {
  const [config, setConfig] = useState(Constants.getGrayReleaseConfig);
  const change = (name: string, isOn: boolean) => {
    Constants.setGrayReleaseConfig(name, isOn);
    setConfig(Constants.getGrayReleaseConfig());
    // "Takes effect after a restart." Debug pages are only in Chinese.
    void showMessageAndRestart('重启后生效');
  };
  return (
    <View>
      {Object.entries(config).map(([name, { enabled }]) => (
        <DebugSwitch key={name} label={name} isOn={enabled} onChange={(isOn) => change(name, isOn)} />
      ))}
    </View>
  );
};
