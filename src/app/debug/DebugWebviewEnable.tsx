/*
 * Offers a debug row that flips one setting in three places: `Constants`, the storage and its own
 * state.
 */
import { useState } from 'react';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/constants';
import { DebugViewItem } from './DebugViewItem';

/** Turns whether web pages inside the app can be inspected. */
export const DebugWebviewEnable = () => {
  const [isOn, setOn] = useState(Constants.devDebugWebviewEnable);
  const turn = () => {
    Constants.devDebugWebviewEnable = !isOn;
    // `isOn` is still the value before the press here, so turning on from false stores '1' and
    // shows the message for success in turning on.
    StorageUtils.setString(LocalStorageKey.KEY_DEBUG_WEBVIEW, isOn ? '0' : '1');
    setOn(!isOn);
    toast(isOn ? '关闭成功' : '开启成功');
  };
  return <DebugViewItem title={`启用 debug webview: ${isOn ? '开启' : '关闭'}`} action={turn} />;
};
