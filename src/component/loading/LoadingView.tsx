import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useReportLoading } from './loadingContext';
import { LoadingRing } from './LoadingRing';

interface Props {
  style?: StyleProp<ViewStyle>;
  size?: number;
  color?: string;
  tipText?: string;
  tipStyle?: StyleProp<TextStyle>;
  /** If false, only leaves space for the indicator. */
  isVisible?: boolean;
}

/** A centred loading indicator with an optional text. */
export const LoadingView = ({ style, size = 40, color, tipText, tipStyle, isVisible = true }: Props) => {
  const ownStyle = useStyle(styles);
  const st = useStr();
  // A sheet around this view opens only when the indicator has disappeared.
  useReportLoading(isVisible);
  return (
    <View style={[ownStyle.container, style]}>
      {isVisible && (
        <View role="status" aria-label={tipText ?? st('common_loading')}>
          <LoadingRing size={size} color={color} style={ownStyle.ring} />
          {tipText !== undefined && <Text style={[ownStyle.tip, tipStyle]}>{tipText}</Text>}
        </View>
      )}
    </View>
  );
};

interface FullScreenProps {
  style?: StyleProp<ViewStyle>;
  /** Vertically centred, instead of in the upper part. */
  center?: boolean;
}

/** Replaces a page while its first data is loading. */
export const FullScreenLoading = ({ style, center = false }: FullScreenProps) => {
  const { upper } = useStyle(styles);
  return <LoadingView size={32} style={[!center && upper, style]} />;
};

const styles = createStyles((t) => ({
  container: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  upper: { justifyContent: 'flex-start', paddingTop: 120 },
  ring: { alignSelf: 'center' },
  tip: { marginTop: 15, fontSize: 12, color: t.secondary, textAlign: 'center' },
}));
