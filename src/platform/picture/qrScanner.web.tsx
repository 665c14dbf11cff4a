/*
 * Reads QR codes in browsers, from the live camera or from a picture. Both ways end in `readCode`,
 * which draws the image to a canvas and passes its pixels to jsQR. `useCameraAccess` learns of the
 * permission by opening the camera and closing it at once, so `QrCamera` opens a stream of its
 * own.
 */
import jsQR from 'jsqr';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { QrCameraProps } from './qrScanner';

/** Milliseconds between two scans. */
const scanInterval = 150;
/** Larger pictures are scaled down, as they take longer to read. */
const maxSide = 1024;

const openCamera = () => navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
const close = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop());

/** Whether the user permits the camera. False if there is none. */
const askForCamera = async (): Promise<boolean> => {
  try {
    close(await openCamera());
    return true;
  } catch {
    return false;
  }
};

/** See `qrScanner`. Browsers can't open the settings, so `ask` only requests the permission again. */
export const useCameraAccess = (): [isAllowed: boolean | undefined, ask: () => void] => {
  const [isAllowed, setAllowed] = useState<boolean>();
  useEffect(() => void askForCamera().then(setAllowed), []);
  return [isAllowed, () => void askForCamera().then(setAllowed)];
};

const readCode = (picture: CanvasImageSource, width: number, height: number): string | undefined => {
  // A picture of 4000 × 3000 gets the scale 0.256 and is read at 1024 × 768. Smaller ones keep
  // their size.
  const scale = Math.min(1, maxSide / Math.max(width, height));
  const size = { width: Math.round(width * scale), height: Math.round(height * scale) };
  // A video's size is 0 until its metadata has loaded, and `getImageData` throws for an empty
  // area.
  if (!size.width || !size.height) return undefined;
  const context = Object.assign(document.createElement('canvas'), size).getContext('2d');
  if (!context) return undefined;
  context.drawImage(picture, 0, 0, size.width, size.height);
  const { data } = context.getImageData(0, 0, size.width, size.height);
  return jsQR(data, size.width, size.height)?.data || undefined;
};

export const QrCamera = ({ isPaused, onRead }: QrCameraProps) => {
  const video = useRef<HTMLVideoElement>(null);
  // Calls the latest `onRead` without being a dependency, so a new function doesn't restart the
  // camera.
  const handleRead = useEffectEvent(onRead);
  useEffect(() => {
    if (isPaused) return undefined;
    let stream: MediaStream | undefined;
    let isCancelled = false;
    const start = async () => {
      const opened = await openCamera();
      // The user may answer the prompt after the cleanup, which had no `stream` to close yet.
      // Without this, the camera would stay on.
      if (isCancelled) {
        close(opened);
        return;
      }
      stream = opened;
      if (video.current) video.current.srcObject = opened;
    };
    // Not reported, as the page also offers to read a picture.
    start().catch(() => undefined);
    const scanTimer = setInterval(() => {
      const videoElement = video.current;
      const text = videoElement && readCode(videoElement, videoElement.videoWidth, videoElement.videoHeight);
      if (text) handleRead(text);
    }, scanInterval);
    return () => {
      isCancelled = true;
      clearInterval(scanTimer);
      if (stream) close(stream);
    };
  }, [isPaused]);
  return (
    <video
      ref={video}
      autoPlay
      muted
      playsInline
      style={{ position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
};

export const readQrPicture = async (path: string): Promise<string | undefined> => {
  const picture = await createImageBitmap(await (await fetch(path)).blob());
  try {
    return readCode(picture, picture.width, picture.height);
  } finally {
    picture.close();
  }
};
