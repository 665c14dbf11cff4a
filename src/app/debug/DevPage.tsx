/*
 * Shows the end of the log and lets developers copy or export all of it, together with the host
 * configuration. The shown text is a snapshot in state, taken when the page opens and again on
 * request, while copying and exporting read the log afresh.
 */
import NetInfo from '@react-native-community/netinfo';
import { setStringAsync } from 'expo-clipboard';
// Creates archives, which neither phones nor all browsers can do. Only this page loads it.
import { strToU8, zipSync } from 'fflate';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { toast, toastError } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';
import { saveFile } from '@/platform/otherApps/saveFile';
import { DebugViewItem } from './DebugViewItem';

/**
 * Limits only what is drawn. Copies and exports contain all lines that `Log` returns.
 */
const shownLines = 50;

/**
 * Puts one entry on a line, with the time in UTC as `toISOString` gives it.
 */
const logText = () =>
  Log.lines()
    .map(({ time, level, tag, text }) => `${new Date(time).toISOString()} ${level} ${tag} ${text}`)
    .join('\n');

const copy = (text: string) =>
  setStringAsync(text).then(
    () => toast('复制成功'),
    (error) => toastError(error),
  );

/**
 * Packs the log and the hosts as two files in one archive, built in memory. A failure to save ends
 * in a toast, so callers can ignore the promise.
 */
const exportLogs = () =>
  saveFile(
    'logs.zip',
    zipSync({
      'app.log': strToU8(logText()),
      'hosts.json': strToU8(JSON.stringify(getHostConfig(), null, 2)),
    }),
  ).catch((error) => toastError(error));

/** Logs each change of the network while the page is open. */
const useNetworkInfo = () => {
  // `addEventListener` returns the function that unsubscribes, which the effect passes on as its
  // cleanup.
  useEffect(() => NetInfo.addEventListener((state) => Log.i('network info', state)), []);
};

/** The app's log, hosts and states of its services. Only for developers: all texts are in Chinese. */
export const DevPage = () => {
  const style = useStyle(styles);
  // `logText` is passed without a call, so React runs it for the first render only.
  const [text, setText] = useState(logText);
  useNetworkInfo();
  // Read anew at each render, but nothing here subscribes to changes, so a row can show an older
  // state until the page is drawn again.
  const states = RuntimeStateManager.shared.getStateList();
  return (
    <View>
      <DebugViewItem title="复制日志" action={() => void copy(logText())} />
      <DebugViewItem title="导出日志" desc="logs.zip" action={() => void exportLogs()} />
      <DebugViewItem
        title="复制域名配置"
        action={() => void copy(JSON.stringify(getHostConfig(), null, 2))}
      />
      <DebugViewItem title="刷新日志" action={() => setText(logText())} />
      {states.map(({ name, state }) => (
        <DebugViewItem key={name} title={name} desc={State[state]} />
      ))}
      <Text style={style.log} selectable>
        {text.split('\n').slice(-shownLines).join('\n')}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  log: { padding: 16, ...font.tag, color: t.secondary },
}));
