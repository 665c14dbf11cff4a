import { CameraView, scanFromURLAsync, useCameraPermissions } from 'expo-camera';
import { useEffect, useEffectEvent } from 'react';
import { AppState, StyleSheet } from 'react-native';
import { openAppSettings } from '@/platform/device/appSettings';

export interface QrCameraProps {
  /** Reads nothing while something else is in front. */
  isPaused: boolean;
  onRead: (text: string) => void;
}

/**
 * Whether the camera may be used; nothing until that is known. The user is asked once by itself, then by `ask`. Whom the
 * phone asks no more is led to its settings.
 */
export const useCameraAccess = (): [isAllowed: boolean | undefined, ask: () => void] => {
  const [permission, request, read] = useCameraPermissions();
  const isNew = permission !== null && !permission.granted && permission.canAskAgain;
  const ask = () => (permission?.canAskAgain === false ? openAppSettings() : void request());
  const askFirst = useEffectEvent(ask);
  useEffect(() => {
    if (isNew) askFirst();
  }, [isNew]);
  useEffect(() => {
    const listening = AppState.addEventListener('change', (state) => {
      if (state === 'active') void read();
    });
    return () => listening.remove();
  }, [read]);
  return [permission?.granted, ask];
};

/** What the camera sees, and the codes in it. */
export const QrCamera = ({ isPaused, onRead }: QrCameraProps) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    active={!isPaused}
    barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
    onBarcodeScanned={isPaused ? undefined : ({ data }) => onRead(data)}
  />
);

/** The text of the code in a picture; nothing when there is none. */
export const readQrPicture = async (path: string): Promise<string | undefined> =>
  (await scanFromURLAsync(path, ['qr']))[0]?.data;
