import { CameraView, scanFromURLAsync, useCameraPermissions } from 'expo-camera';
import { useEffect, useEffectEvent } from 'react';
import { AppState, StyleSheet } from 'react-native';
import { openAppSettings } from '@/platform/device/appSettings';

export interface QrCameraProps {
  /** Stops reading while another page or dialog is open. */
  isPaused: boolean;
  /** Called repeatedly while a code is visible. */
  onRead: (text: string) => void;
}

/**
 * Camera permission, undefined while loading. Requests it once automatically, then by `requestAccess`. If it can't be requested
 * again, `requestAccess` opens the settings.
 */
export const useCameraAccess = (): [isAllowed: boolean | undefined, requestAccess: () => void] => {
  const [permission, request, read] = useCameraPermissions();
  const isNew = permission !== null && !permission.granted && permission.canAskAgain;
  const requestAccess = () => (permission?.canAskAgain === false ? openAppSettings() : void request());
  const askFirst = useEffectEvent(requestAccess);
  useEffect(() => {
    if (isNew) askFirst();
  }, [isNew]);
  useEffect(() => {
    // The user may have changed the permission in the settings.
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void read();
    });
    return () => subscription.remove();
  }, [read]);
  return [permission?.granted, requestAccess];
};

/** Camera view that reads QR codes. */
export const QrCamera = ({ isPaused, onRead }: QrCameraProps) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    active={!isPaused}
    barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
    onBarcodeScanned={isPaused ? undefined : ({ data }) => onRead(data)}
  />
);

/** Reads a QR code from a picture. Undefined if there is none. */
export const readQrPicture = async (path: string): Promise<string | undefined> =>
  (await scanFromURLAsync(path, ['qr']))[0]?.data;
