/*
 * Shows charts, progress bars, gradients, pictures, icons and a carousel with fixed sample data.
 * Colours mostly come from the theme and are passed as props, so the drawings follow a change of
 * theme. Two pieces of state make examples interactive: one opens and closes the picture viewer,
 * the other moves the step bar on. Everything else is drawn from constants and needs no handling.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { GradientFill } from '@/component/drawing/GradientFill';
import { Legend } from '@/component/drawing/Legend';
import { LineChart } from '@/component/drawing/LineChart';
import { QrPicture } from '@/component/drawing/QrPicture';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { FacebookIcon, XIcon, YouTubeIcon } from '@/component/icon/siteMarks';
import { Carousel } from '@/component/layout/Carousel';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { PictureViewer } from '@/component/picture/PictureViewer';
import { RemovePicture } from '@/component/picture/RemovePicture';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { FractionBar } from '@/component/progress/FractionBar';
import { StepBar } from '@/component/progress/StepBar';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';
import { picture } from '../samples';

/**
 * Nine points that fall and rise again, so the line has visible turns. Counting from zero, the
 * markers at 2 and 6 in the second chart belong to the dip to 3 and the peak of 9.
 */
const values = [4, 5, 3, 6, 8, 7, 9, 8, 11];
/**
 * Has as many points as `values` and starts from the same 4, so both lines cover the same span and
 * can be compared place by place. Adding a point to one list calls for one in the other.
 */
const compared = [4, 4.5, 5, 5, 5.5, 6, 6, 7, 7];

export default function Pictures() {
  // `increase` and `decrease` colour gains and losses, here also the 'B' and 'S' markers.
  // `secondary` is kept for what is compared against, in the chart as well as in the legend, so
  // the two examples match.
  const { accent, secondary, increase, decrease } = useTheme();
  // The viewer stays in the tree and is told by this flag whether to show. It has to be set back
  // to false in `onClose`; otherwise the next press on Open would change nothing.
  const [isOpen, setOpen] = useState(false);
  // Counts from 1 to 4 and then starts again: `(step % 4) + 1` turns 1 into 2, 3 into 4, and 4
  // into 1. It does not reach 0. The 4 in that formula has to equal the `count` of the bar.
  const [step, setStep] = useState(1);
  // `FractionBar` is shown for none, a part, the whole and an unknown share. `undefined` is a case
  // of its own, not another zero, and `String(share)` turns it into the key 'undefined', distinct
  // from '0'. In the gradient example the fill comes before the text, because React Native draws
  // later siblings on top. That text has a fixed colour, since the gradient behind it does not
  // follow the theme either.
  return (
    <Examples>
      <Example name="LineChart">
        <LineChart values={values} height={80} color={increase} endColor={increase} label="Profit" />
        <LineChart
          values={values}
          height={80}
          color={increase}
          compared={{ values: compared, color: secondary }}
          markers={[
            { at: 2, color: increase, letter: 'B' },
            { at: 6, color: decrease, letter: 'S' },
          ]}
        />
      </Example>
      <Example name="Legend">
        <Legend
          items={[
            { title: 'Your bot', value: '+12.3%', color: increase },
            { title: 'Holding BTC', value: '+4.5%', color: secondary, isDashed: true },
          ]}
        />
      </Example>
      <Example name="FractionBar">
        {[0, 0.3, 1, undefined].map((share) => (
          <FractionBar key={String(share)} share={share} label="Filled" />
        ))}
        <FractionBar share={0.6} color={increase} height={8} />
      </Example>
      <Example name="StepBar">
        <StepBar label="Progress" step={step} count={4} />
        <VButton text="Next" onPress={() => setStep((step % 4) + 1)} />
      </Example>
      <Example name="GradientFill">
        <View style={styles.gradient}>
          <GradientFill colors={['#FF7028', '#FFC58F']} end={[1, 1]} />
          <Text style={{ color: '#292C33' }}>In front of the gradient</Text>
        </View>
      </Example>
      <Example name="QrPicture">
        <QrPicture text="https://example.com/invite/1234" name="Invitation" />
      </Example>
      <Example name="DecorativeImage, RemovePicture, PictureViewer">
        <View style={styles.row}>
          <View>
            <DecorativeImage source={picture} style={styles.picture} />
            <RemovePicture label="Remove the picture" onPress={() => toast('Removed')} />
          </View>
          <VButton text="Open" onPress={() => setOpen(true)} />
        </View>
        <PictureViewer uri={picture} label="Sample" isOpen={isOpen} onClose={() => setOpen(false)} />
      </Example>
      <Example name="RoundImageView">
        <View style={styles.row}>
          <RoundImageView size={48} source={picture} />
          <RoundImageView size={48} source={picture} style={{ padding: 4, backgroundColor: increase }} />
        </View>
      </Example>
      <Example name="DualProductCoinIcon">
        <View style={styles.row}>
          <DualProductCoinIcon base="BTC" quote="USDT" />
          <DualProductCoinIcon base="ETH" quote="USDT" imageSize={48} />
          <DualProductCoinIcon base="ETH" quote="USDT" hiddenQuote />
        </View>
      </Example>
      <Example name="XIcon, FacebookIcon, YouTubeIcon">
        <View style={styles.row}>
          <XIcon size={24} color={accent} />
          <FacebookIcon size={24} color={accent} />
          <YouTubeIcon size={24} color={accent} />
        </View>
      </Example>
      <Example name="Carousel">
        <Carousel isRunning hasMarks>
          {['First', 'Second', 'Third'].map((name) => (
            <Text key={name} style={[styles.slide, { color: accent }]}>
              {name}
            </Text>
          ))}
        </Carousel>
      </Example>
    </Examples>
  );
}

/**
 * Created once at load, before any theme is known, so it holds measures and alignment but no
 * colours. Where a colour is needed, as on the slides, it is added inline. The fixed size of
 * `picture` gives the image its room in the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  gradient: { padding: 24 },
  picture: { width: 120, height: 80 },
  slide: { paddingVertical: 24, textAlign: 'center' },
});
