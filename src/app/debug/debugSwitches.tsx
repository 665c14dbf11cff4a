import { useState } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { toast } from '@/component/toast/toast';
import { currentValueOf } from '@/network/store/currentValueOf';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { DebugSwitch } from './DebugSwitch';
import { DebugViewItem } from './DebugViewItem';

// Debug pages are only in Chinese.

interface Props {
  label: string;
  storedKey: string;
  onChange?: (isOn: boolean) => void;
}

const StoredSwitch = ({ label, storedKey, onChange }: Props) => {
  const [isOn, setOn] = useState(() => currentValueOf(LocalStorage.getObject<boolean>(storedKey)) === true);
  const change = (next: boolean) => {
    setOn(next);
    LocalStorage.setObject(storedKey, next);
    onChange?.(next);
  };
  return <DebugSwitch label={label} isOn={isOn} onChange={change} />;
};

const { KEY_DEBUG_SETTING_FPS_ENABLE, KEY_DEBUG_SETTING_I18n_SHOW_KEY } = LocalStorageKey;

/** Shows the frame rate above all pages. Takes effect immediately. */
export const FPSViewItem = () => (
  <StoredSwitch
    label="展示FPS浮窗："
    storedKey={KEY_DEBUG_SETTING_FPS_ENABLE}
    onChange={(isOn) => DeviceEventEmitter.emit(KEY_DEBUG_SETTING_FPS_ENABLE, isOn)}
  />
);

/** Shows the ids of texts instead of the texts. Takes effect at the next start. */
export const I18nSetting = () => (
  <StoredSwitch label="展示翻译文案Key：" storedKey={KEY_DEBUG_SETTING_I18n_SHOW_KEY} />
);

/** Allows inspecting web pages within the app. */
export const DebugWebviewEnable = () => {
  const [isOn, setOn] = useState(Constants.devDebugWebviewEnable);
  const toggle = () => {
    Constants.devDebugWebviewEnable = !isOn;
    // At the next start, `Constants` reads the stored value.
    StorageUtils.setString(LocalStorageKey.KEY_DEBUG_WEBVIEW, isOn ? '0' : '1');
    setOn(!isOn);
    toast(isOn ? '关闭成功' : '开启成功');
  };
  return <DebugViewItem title={`启用 debug webview: ${isOn ? '开启' : '关闭'}`} action={toggle} />;
};
