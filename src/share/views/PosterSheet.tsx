import { useCallback, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButtonType } from '@/component/button/VButton';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { LinkRow } from '@/component/list/LinkRow';
import { keepPicture } from '@/component/picture/keepPicture';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/constants';
import { drawView } from '@/platform/drawView';
import { pictureData } from '@/platform/pictureData';
import { sharePicture } from '@/platform/sharePicture';
import { useHiddenAmounts } from '@/wallet/balances/hiddenAmounts';
import { layouts, type PosterLayoutName } from '@/share/layouts';
import type { PosterData, PosterSetting } from '@/share/poster';
import { Poster } from './Poster';
import { PosterChoices } from './PosterChoices';

const names = Object.keys(layouts) as PosterLayoutName[];

/** The room in which a poster is shown, smaller than it will be. */
const room = { width: 300, height: 360 };

/** No tag is called so. */
const allTags = '';

interface Drawing {
  /** How the view was when it began. */
  shown: string;
  address: Promise<string>;
}

/**
 * The picture of a view as it stands, which `shown` tells apart. Browsers share only right after a tap, so there it is drawn
 * ahead.
 */
const usePicture = ({ width, height }: { width: number; height: number }, shown: string) => {
  const view = useRef<View>(null);
  const ahead = useRef<Drawing>(undefined);
  const draw = useCallback(async () => {
    if (!view.current) throw new Error('The poster is gone');
    return drawView(view.current, { width, height });
  }, [width, height]);
  useEffect(() => {
    if (Constants.os !== 'web') return;
    const drawing = { shown, address: draw() };
    ahead.current = drawing;
    // Whoever taps gets another try.
    drawing.address.catch(() => {
      if (ahead.current === drawing) ahead.current = undefined;
    });
  }, [draw, shown]);
  return { view, picture: () => (ahead.current?.shown === shown ? ahead.current.address : draw()) };
};

/** Begins a post with it. */
const write = async (path: string) => {
  const data = await pictureData(path);
  const size = Math.floor(data.length * 0.75);
  navigate('ContentPostPage', { picture: { path, filename: 'poster.jpg', size, data } });
};

interface Props {
  data: PosterData;
  onDone: () => void;
}

/** A poster as it will be, what it tells of its owner, and the ways on which it leaves. */
export const PosterSheet = ({ data, onDone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { nickname } = useAccountInfo();
  const isDiscreet = useHiddenAmounts();
  const [name, setName] = useState<PosterLayoutName>('PosterLayoutOrigin');
  const [chosen, setSetting] = useState<PosterSetting>(() => ({
    showProfile: true,
    showPnl: false,
    ...data.setting,
    ...(isDiscreet && { showPnl: false }),
  }));
  const [isBusy, setBusy] = useState(false);
  const { choices = [], others = [] } = data;
  const { titles = [], tags = [] } = data;
  const [headline, setHeadline] = useState(data.title);
  const [tag, setTag] = useState(allTags);
  const shownTags = (tag === allTags ? tags : [tag]).filter((one) => one !== headline);
  const mains = [...(data.main ? [data.main] : []), ...others];
  const [mainLabel, setMain] = useState(data.main?.label);
  const main = mains.find(({ label }) => label === mainLabel) ?? data.main;
  const parts = [
    {
      key: 'ratio',
      title: st('share_edit_figure'),
      choices: mains.map(({ label }) => ({ key: label, title: label })),
      chosen: main?.label,
      onChoose: setMain,
    },
    {
      key: 'title',
      title: st('share_edit_title'),
      choices: [...new Set([data.title, ...titles])].map((one) => ({ key: one, title: one })),
      chosen: headline,
      onChoose: setHeadline,
    },
    {
      key: 'subTitle',
      title: st('share_edit_subtitle'),
      choices: [
        { key: allTags, title: tags.join(' · ') },
        ...(tags.length > 1 ? tags.map((one) => ({ key: one, title: one })) : []),
      ],
      chosen: tag,
      onChoose: setTag,
    },
  ].filter(({ choices: { length } }) => length > 1);
  const [partKey, setPart] = useState('');
  const part = parts.find(({ key }) => key === partKey) ?? parts[0];
  const [added, setAdded] = useState<readonly string[]>([]);
  const rows = [...choices.filter(({ title }) => added.includes(title)), ...data.rows];
  const choose = () => {
    const close = openSheet(
      <PosterChoices choices={choices} first={added} onChange={setAdded} onDone={() => close()} />,
      [400],
    );
  };
  const hasAmounts = data.rows.some(({ isAmount }) => isAmount);
  const setting = { ...chosen, showProfile: chosen.showProfile && Boolean(nickname) };
  const layout = layouts[name];
  const { name: theme } = useTheme();
  const { width, height } = layout;
  const scale = Math.min(room.width / width, room.height / height);
  const { view, picture } = usePicture(
    layout,
    `${name} ${theme} ${setting.showProfile} ${setting.showPnl} ${added.join()} ${main?.label} ${headline} ${tag}`,
  );

  const send = async (way: (address: string) => Promise<{ isSaved: boolean }>) => {
    setBusy(true);
    try {
      const { isSaved } = await way(await picture());
      if (isSaved) toast(st('share_save_image_successfully'));
    } catch {
      toast(st('toast_share_failed'));
    } finally {
      setBusy(false);
    }
  };
  const post = () =>
    send(async (address) => {
      await write(address);
      onDone();
      return { isSaved: false };
    });
  // What is hidden in the picture isn't told in words.
  const { text } = hasAmounts && !setting.showPnl ? {} : data;
  return (
    <SheetFrame
      title={data.news ?? st('bot_share_picture')}
      onClose={onDone}
      contentContainerStyle={style.content}
      actions={[
        ...(text === undefined
          ? []
          : [
              { text: st('share_as_text'), type: VButtonType.default, onPress: () => void shareOrCopy(text) },
            ]),
        ...(data.canBePosted
          ? [
              {
                text: st('share_post'),
                type: VButtonType.default,
                disabled: isBusy,
                onPress: () => void post(),
              },
            ]
          : []),
        {
          text: st('word_save'),
          type: VButtonType.default,
          disabled: isBusy,
          onPress: () => void send(keepPicture),
        },
        { text: st('common_share'), loading: isBusy, onPress: () => void send(sharePicture) },
      ]}
    >
      <ChoicePills
        choices={names.map((key) => ({ key, title: st(layouts[key].title) }))}
        chosen={name}
        onChoose={setName}
      />
      <View style={style.room}>
        <View style={[style.frame, { width: width * scale, height: height * scale }]}>
          <View
            style={{
              position: 'absolute',
              left: (width * (scale - 1)) / 2,
              top: (height * (scale - 1)) / 2,
              transform: [{ scale }],
            }}
          >
            <Poster
              ref={view}
              data={{ ...data, title: headline, tags: shownTags, main, rows }}
              layout={layout}
              setting={setting}
            />
          </View>
        </View>
      </View>
      {part && <ChoicePills choices={part.choices} chosen={part.chosen} onChoose={part.onChoose} />}
      {parts.length > 1 && (
        <View role="tablist" style={style.parts}>
          {parts.map(({ key, title: partName }) => (
            <TouchableOpacity
              key={key}
              role="tab"
              aria-selected={key === part?.key}
              onPress={() => setPart(key)}
              style={style.part}
            >
              <Text style={[style.partName, key === part?.key && style.chosen]}>{partName}</Text>
            </TouchableOpacity>
          ))}
        </View>
      )}
      <View style={style.switches}>
        {nickname && (
          <NamedSwitch
            title={st('share_show_profie')}
            value={setting.showProfile}
            onChange={(showProfile) => setSetting({ ...chosen, showProfile })}
          />
        )}
        {hasAmounts && (
          <NamedSwitch
            title={st('share_show_pnl')}
            value={setting.showPnl}
            onChange={(showPnl) => setSetting({ ...chosen, showPnl })}
          />
        )}
        {choices.length > 0 && <LinkRow role="button" text={st('share_settings')} onPress={choose} />}
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  content: { paddingBottom: 8 },
  room: { height: room.height + 24, alignItems: 'center', justifyContent: 'center' },
  frame: {
    borderRadius: corner.card,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: t.frame,
    boxSizing: 'content-box',
  },
  parts: { flexDirection: 'row', paddingHorizontal: 16 },
  part: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  partName: { ...font.label, color: t.secondary },
  chosen: { fontWeight: '600', color: t.accent },
  switches: { paddingHorizontal: 16 },
}));
