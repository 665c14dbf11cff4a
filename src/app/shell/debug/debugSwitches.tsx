/*
 * Offers switches for debugging whose state is kept in local storage. Both exported switches wrap
 * `StoredSwitch`, which reads its key when it mounts and writes it on each change. Code that must
 * react at once gets the new state through `onChange`.
 */
import { useState } from 'react';
import { DeviceEventEmitter, StyleSheet, Switch, Text, View } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

interface Props {
  label: string;
  storedKey: string;
  onChange?: (isOn: boolean) => void;
}

/**
 * Returns right after subscribing, so only a value emitted during `subscribe` counts. A missing
 * value, or one other than `true`, means off.
 */
const isStored = (key: string) => {
  let isOn = false;
  LocalStorage.getObject<boolean>(key).subscribe((stored) => {
    isOn = stored === true;
  });
  return isOn;
};

const StoredSwitch = ({ label, storedKey, onChange }: Props) => {
  const style = useStyle(styles);
  // Passed as a function, so that storage is read for the first render only. Later, this state
  // leads and storage follows.
  const [isOn, setOn] = useState(() => isStored(storedKey));
  const change = (next: boolean) => {
    setOn(next);
    LocalStorage.setObject(storedKey, next);
    onChange?.(next);
  };
  return (
    <View style={style.row}>
      <Text style={style.label}>{label}</Text>
      <Switch value={isOn} onValueChange={change} aria-label={label} />
    </View>
  );
};

/**
 * The key of the frame-rate switch is also the name of its event, so a listener must use the same
 * constant.
 */
const { KEY_DEBUG_SETTING_FPS_ENABLE, KEY_DEBUG_SETTING_I18n_SHOW_KEY } = LocalStorageKey;

/** Turns the frame-rate counter, at once. */
export const FPSViewItem = () => (
  <StoredSwitch
    label="展示FPS浮窗："
    storedKey={KEY_DEBUG_SETTING_FPS_ENABLE}
    onChange={(isOn) => DeviceEventEmitter.emit(KEY_DEBUG_SETTING_FPS_ENABLE, isOn)}
  />
);

/** Shows the ids of the texts in place of the texts, from the next start on. */
export const I18nSetting = () => (
  <StoredSwitch label="展示翻译文案Key：" storedKey={KEY_DEBUG_SETTING_I18n_SHOW_KEY} />
);

const styles = createStyles((t) => ({
  row: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: t.c_EDEFF5_26282C,
  },
  label: { fontSize: 14, color: t.c_292C33_FFFFFF },
}));
