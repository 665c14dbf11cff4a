import { Image, type ImageProps } from 'expo-image';

/** An image without information, hidden from screen readers. */
export const DecorativeImage = (props: Omit<ImageProps, 'accessible' | 'accessibilityLabel' | 'alt'>) => (
  <Image accessible={false} accessibilityLabel="" {...props} />
);
