import { CameraView, scanFromURLAsync, useCameraPermissions } from 'expo-camera';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';

export interface QrCameraProps {
  /** Reads nothing while something else is in front. */
  isPaused: boolean;
  onRead: (text: string) => void;
}

/** Whether the camera may be used; nothing until that is known. The user is asked once by itself, then by `ask`. */
export const useCameraAccess = (): [isAllowed: boolean | undefined, ask: () => void] => {
  const [permission, request] = useCameraPermissions();
  const isNew = permission !== null && !permission.granted && permission.canAskAgain;
  const ask = () => void request();
  const askFirst = useEffectEvent(ask);
  useEffect(() => {
    if (isNew) askFirst();
  }, [isNew]);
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
