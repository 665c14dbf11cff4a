import ImagePlus from 'lucide-react-native/icons/image-plus';
import X from 'lucide-react-native/icons/x';
import { Image, ScrollView, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButtonType } from '@/component/button/VButton';
import { commonPickImage, parsePickImageError } from '@/component/picture/commonPickImage';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { Section } from './Section';

const mostPictures = 6;
/** Large enough to read a letter. */
const longestSide = 1600;

const WholePicture = ({ uri }: { uri: string }) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('bank_proof_title')}
      isFixed
      actions={[{ text: st('common_close'), type: VButtonType.default, onPress: () => appSheet.dismiss() }]}
    >
      <ScrollView maximumZoomScale={4} contentContainerStyle={{ flexGrow: 1 }}>
        <Image source={{ uri }} resizeMode="contain" style={{ flex: 1, minHeight: 320 }} />
      </ScrollView>
    </SheetFrame>
  );
};

interface Props {
  /** As data addresses. */
  pictures: readonly string[];
  onChange: (pictures: string[]) => void;
}

/** Pictures of a letter that shows where the user lives. */
export const AddressProof = ({ pictures, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, accent } = useTheme();
  const left = mostPictures - pictures.length;
  const add = () =>
    commonPickImage(
      {
        multiple: true,
        maxFiles: left,
        includeBase64: true,
        compressImageMaxWidth: longestSide,
        compressImageMaxHeight: longestSide,
      },
      st,
    ).subscribe({
      next: (picked) => {
        if (typeof picked === 'string') toast(picked);
        else
          onChange([
            ...new Set([
              ...pictures,
              ...[picked].flat().map(({ data = '' }) => `data:image/jpeg;base64,${data}`),
            ]),
          ]);
      },
      error: (error: unknown) => toast(parsePickImageError(st, error)),
    });
  return (
    <Section title={st('bank_proof_title')} text={st('bank_proof_text', { count: mostPictures })}>
      <View style={style.pictures}>
        {pictures.map((uri, index) => (
          <View key={uri}>
            <TouchableOpacity
              role="button"
              aria-label={st('bank_proof_view', { place: index + 1 })}
              onPress={() => appSheet.push({ snapPoints: ['90%'], content: <WholePicture uri={uri} /> })}
            >
              <Image source={{ uri }} style={style.picture} />
            </TouchableOpacity>
            <TouchableOpacity
              aria-label={st('bank_proof_remove', { place: index + 1 })}
              onPress={() => onChange(pictures.filter((other) => other !== uri))}
              style={style.remove}
            >
              <View style={style.disc}>
                <X size={16} color={accent} />
              </View>
            </TouchableOpacity>
          </View>
        ))}
        {left > 0 && (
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
    </Section>
  );
};

const styles = createStyles((t) => ({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  picture: { width: 96, height: 96, borderRadius: 8, backgroundColor: t.bgSub },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.secondarySub,
  },
  remove: {
    position: 'absolute',
    top: 0,
    end: 0,
    width: 44,
    height: 44,
    alignItems: 'flex-end',
    padding: 4,
  },
  disc: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bg,
  },
}));
