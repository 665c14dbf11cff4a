/*
 * Holds the user's choices for a poster and derives from them the preview, the shared text and the
 * picture. Layout, wording, added rows and visibility are separate pieces of state; each render
 * combines them with `data` for `Poster`. The preview is also the source of the picture:
 * `usePicture` supplies the ref for the poster and a function that `useShareActions` calls when a
 * button needs the file.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useHiddenAmounts } from '@/base/currency/hiddenAmounts';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { LinkRow } from '@/component/row/LinkRow';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { layouts, type PosterLayoutName } from '@/share/layouts';
import type { PosterData, PosterSetting } from '@/share/poster';
import { Poster } from './Poster';
import { PosterRowOptions } from './PosterRowOptions';
import { applyWording, PosterTextOptions, type Wording } from './PosterTextOptions';
import { usePicture } from './usePicture';
import { useShareActions } from './useShareActions';

/**
 * The order of the keys in `layouts` is the order of the pills.
 */
const layoutNames = Object.keys(layouts) as PosterLayoutName[];

/** Maximum size of the preview. */
const maxPreviewSize = { width: 300, height: 360 };

interface Props {
  data: PosterData;
  onDone: () => void;
}

/** Preview of a poster, its settings, and buttons to share it. */
export const PosterSheet = ({ data, onDone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Needed for the content key below: another theme changes the poster's colors, so a picture
  // prepared before is out of date.
  const { name: theme } = useTheme();
  const { nickname } = useAccountInfo();
  // Read for the initial setting, where it is spread last and so overrides even a `showPnl: true`
  // from `data.setting`. After that the user's switch decides.
  const areAmountsHidden = useHiddenAmounts();
  const [layoutName, setLayout] = useState<PosterLayoutName>('PosterLayoutOrigin');
  const [wording, setWording] = useState<Wording>({});
  const [addedTitles, setAddedTitles] = useState<readonly string[]>([]);
  // `showPnl` stands for all amounts of money, not only for the profit.
  const [selectedSetting, setSetting] = useState<PosterSetting>(() => ({
    showProfile: true,
    showPnl: false,
    ...data.setting,
    ...(areAmountsHidden && { showPnl: false }),
  }));
  // Derived on each render instead of stored, so the user's choice survives while there is no
  // nickname and takes effect once there is one. The switches therefore update `selectedSetting`,
  // not this object.
  const setting = { ...selectedSetting, showProfile: selectedSetting.showProfile && Boolean(nickname) };
  const { choices: optionalRows = [], canBePosted, analyticsType } = data;
  // Added rows come before the poster's own and keep the order of `choices`, whatever the order of
  // the taps.
  const rows = [...optionalRows.filter(({ title }) => addedTitles.includes(title)), ...data.rows];
  // Counts optional rows even if they aren't selected, so the switch for amounts doesn't come and
  // go as rows are added.
  const hasAmounts = [...optionalRows, ...data.rows].some(({ isAmount }) => isAmount);
  const layout = layouts[layoutName];
  const { width, height } = layout;
  // The smaller ratio makes both sides fit. A layout of 600 × 900 gives min(0.5, 0.4) = 0.4, a
  // frame of 240 × 360 and a `left` of 600 × (0.4 - 1) / 2 = -180.
  const scale = Math.min(maxPreviewSize.width / width, maxPreviewSize.height / height);
  // The second argument identifies the picture's content: include everything that the user can change.
  const { view, picture } = usePicture(
    layout,
    JSON.stringify([layoutName, theme, setting, wording, addedTitles]),
  );
  // Amounts hidden in the picture must not appear in the text either.
  const text = hasAmounts && !setting.showPnl ? undefined : data.text;
  // An undefined `text` removes the button for sharing as text.
  const actions = useShareActions({ picture, text, canBePosted, analyticsType, onDone });
  const selectRows = () => {
    // `addedTitles` is read at the moment of the tap, so a reopened sheet starts with the current
    // selection. `close` is used inside a callback that runs later, when it has been assigned.
    const close = openSheet(
      <PosterRowOptions
        choices={optionalRows}
        initialTitles={addedTitles}
        onChange={setAddedTitles}
        onDone={() => close()}
      />,
    );
  };
  // The poster keeps its full layout size and is shrunk just by the transform of its parent, so
  // the ref points to a view with the dimensions that `usePicture` receives.
  return (
    <SheetFrame
      title={data.sheetTitle ?? st('bot_share_picture')}
      onClose={onDone}
      contentContainerStyle={style.content}
      actions={actions}
    >
      <ChoicePills
        choices={layoutNames.map((key) => ({ key, title: st(layouts[key].title) }))}
        chosen={layoutName}
        onChoose={setLayout}
      />
      <View style={style.preview}>
        <View style={[style.frame, { width: width * scale, height: height * scale }]}>
          <View
            style={{
              position: 'absolute',
              // Scaling keeps the center in place. This moves the poster back into the corner of its frame.
              left: (width * (scale - 1)) / 2,
              top: (height * (scale - 1)) / 2,
              transform: [{ scale }],
            }}
          >
            <Poster
              ref={view}
              data={{ ...applyWording(data, wording), rows }}
              layout={layout}
              setting={setting}
            />
          </View>
        </View>
      </View>
      <PosterTextOptions data={data} wording={wording} onChange={setWording} />
      <View style={style.switches}>
        {nickname && (
          <NamedSwitch
            title={st('share_show_profie')}
            value={setting.showProfile}
            onChange={(showProfile) => setSetting({ ...selectedSetting, showProfile })}
          />
        )}
        {hasAmounts && (
          <NamedSwitch
            title={st('share_show_pnl')}
            value={setting.showPnl}
            onChange={(showPnl) => setSetting({ ...selectedSetting, showPnl })}
          />
        )}
        {optionalRows.length > 0 && (
          <LinkRow role="button" text={st('share_settings')} onPress={selectRows} />
        )}
      </View>
    </SheetFrame>
  );
};

/**
 * The preview has a fixed height of 360 + 24 = 384, so the controls below stay in place when the
 * layout changes. With `content-box` the border lies outside the frame's width and height and
 * takes no space from the poster.
 */
const styles = createStyles((t) => ({
  content: { paddingBottom: 8 },
  preview: { height: maxPreviewSize.height + 24, alignItems: 'center', justifyContent: 'center' },
  frame: {
    borderRadius: corner.card,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: t.frame,
    boxSizing: 'content-box',
  },
  switches: { paddingHorizontal: 16 },
}));
