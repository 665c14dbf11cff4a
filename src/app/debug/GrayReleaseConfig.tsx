import { useState } from 'react';
import { View } from 'react-native';
import { Constants } from '@/platform/constants';
import { DebugSwitch } from './DebugSwitch';
import { dealWithRestartApp } from './dealWithRestartApp';

/** Turns what only some users have yet. */
export const GrayReleaseConfig = () => {
  const [config, setConfig] = useState(Constants.getGrayReleaseConfig);
  const change = (name: string, isOn: boolean) => {
    Constants.setGrayReleaseConfig(name, isOn);
    setConfig(Constants.getGrayReleaseConfig());
    void dealWithRestartApp('重启后生效');
  };
  return (
    <View>
      {Object.entries(config).map(([name, { enabled }]) => (
        <DebugSwitch key={name} label={name} isOn={enabled} onChange={(isOn) => change(name, isOn)} />
      ))}
    </View>
  );
};
