/*
 * Lets the user add, view and remove pictures, up to a fixed number. The parent owns the list:
 * adding and removing pass a complete new array to `onChange`, and the grid changes when the
 * parent passes it back. Only the picture opened in the viewer is local state. A picture's data
 * URL also serves as its identity, for the React key and for removal, so the list must not contain
 * duplicates.
 */
import ImagePlus from 'lucide-react-native/icons/image-plus';
import { useState } from 'react';
import { Image, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { addPictures } from '@/component/picture/addPictures';
import { PictureViewer } from '@/component/picture/PictureViewer';
import { RemovePicture } from '@/component/picture/RemovePicture';
import { Section } from './Section';

/**
 * Used for the text, and for the number that can still be added.
 */
const maxPictures = 6;
/** Pixels. Keeps the text of a letter readable. */
const longestSide = 1600;

interface Props {
  /** Data URLs. */
  pictures: readonly string[];
  onChange: (pictures: string[]) => void;
}

/** Photos of a letter as proof of address. */
export const AddressProof = ({ pictures, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The URL rather than the index, so that a change to the list can't switch the viewer to another
  // picture. Undefined while the viewer is closed.
  const [openedPicture, setOpenedPicture] = useState<string>();
  // At 0, the tile for adding disappears. With 4 pictures, the picker is limited to 2.
  const remaining = maxPictures - pictures.length;
  const add = () =>
    addPictures({ multiple: true, maxFiles: remaining, longestSide }, st, (selectedPictures) => {
      // The picker supplies bare base64 text, which `Image` can only display with this prefix.
      const newPictures = selectedPictures.map(({ data = '' }) => `data:image/jpeg;base64,${data}`);
      // The set drops pictures that are already in the list and keeps the order. With 4 pictures
      // and 2 selected, one of them a repetition, the result has 5. Otherwise two cells would
      // share a key, and removing one would remove both.
      onChange([...new Set([...pictures, ...newPictures])]);
    });
  return (
    <Section title={st('bank_proof_title')} text={st('bank_proof_text', { count: maxPictures })}>
      <View style={style.pictures}>
        {pictures.map((uri, index) => (
          <View key={uri}>
            <TouchableOpacity
              role="button"
              aria-label={st('bank_proof_view', { place: index + 1 })}
              onPress={() => setOpenedPicture(uri)}
            >
              <Image source={{ uri }} style={style.picture} />
            </TouchableOpacity>
            <RemovePicture
              label={st('bank_proof_remove', { place: index + 1 })}
              onPress={() => onChange(pictures.filter((existing) => existing !== uri))}
            />
          </View>
        ))}
        {remaining > 0 && (
          <TouchableOpacity
            role="button"
            aria-label={st('bank_proof_add')}
            onPress={add}
            style={[style.picture, style.add]}
          >
            <ImagePlus size={24} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
      {openedPicture !== undefined && (
        <PictureViewer
          uri={openedPicture}
          label={st('bank_proof_title')}
          isOpen
          onClose={() => setOpenedPicture(undefined)}
        />
      )}
    </Section>
  );
};

/**
 * The tile for adding combines `picture` and `add`, which gives it the same size as the pictures.
 */
const styles = createStyles((t) => ({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  picture: { width: 96, height: 96, borderRadius: corner.control, backgroundColor: t.bgSub },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.secondarySub,
  },
}));
