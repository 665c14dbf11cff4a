import { Image } from 'expo-image';

export interface PictureProps {
  uri: string;
  side: number;
  /** Background, also visible while the picture loads. */
  color: string;
  onError: () => void;
}

/** A round picture. Hidden from screen readers, as its name is next to it. */
export const Picture = ({ uri, side, color, onError }: PictureProps) => (
  <Image
    source={uri}
    recyclingKey={uri}
    accessible={false}
    contentFit="contain"
    onError={onError}
    style={{ width: side, height: side, borderRadius: side / 2, backgroundColor: color }}
  />
);
