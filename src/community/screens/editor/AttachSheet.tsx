/*
 * Lets the author of a post pick an attachment, and hands it to the caller as an id, a name and a
 * function that creates the post's fields later. A bot or a single dual investment is first kept
 * in `choice`, which replaces the tabs with a preview until the user confirms it or goes back.
 * Automatic dual investments, activities and links skip the preview and go straight to `choose`,
 * which reports them and closes the sheet.
 */
import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { linkHost } from '@/community/posts/openLink';
import type { Attachment } from '@/community/posts/postContent';
import { writeAttachment } from '@/community/posts/writeAttachment';
import { VButton, VButtonType } from '@/component/button/VButton';
import { CustomInput } from '@/component/form/CustomInput';
import { lazyView } from '@/component/loading/lazyView';
import { LoadingView } from '@/component/loading/LoadingView';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';

const fallback = <LoadingView size={24} style={{ paddingVertical: 32 }} />;
const { View: ChooseBot } = lazyView(
  async () => {
    // Both loads run in parallel, and the picker appears after the slower one, so it doesn't
    // render before its texts are there. The result of `loadTexts` isn't needed, so only the
    // module is taken from the array.
    const [view] = await Promise.all([import('@/bot/screens/card/BotPicker'), loadTexts('bot')]);
    return view.BotPicker;
  },
  { name: 'own bots', fallback },
);
const { View: ChooseDual } = lazyView(
  async () => {
    const [view] = await Promise.all([import('@/earn/screens/dual/orders/ChooseDual'), loadTexts('earn')]);
    return view.ChooseDual;
  },
  { name: 'own dual investments', fallback },
);
// Shown after a choice, so the picker has already loaded the texts.
const { View: ChosenBot } = lazyView(
  async () => (await import('@/bot/screens/card/SelectedBot')).SelectedBot,
  {
    name: 'an own bot',
    fallback,
  },
);
const { View: ChosenDual } = lazyView(
  async () => (await import('@/earn/screens/dual/orders/ChosenDual')).ChosenDual,
  { name: 'an own dual investment', fallback },
);
const { View: ChooseActivity } = lazyView(
  async () => (await import('@/home/screens/offers/ActivityPicker')).ActivityPicker,
  { name: 'activities', fallback },
);

interface Props {
  /** A post can have one main attachment, such as a bot, and one link. */
  onChoose: (kind: 'main' | 'link', chosen: Attachment) => void;
}

/** Adds "https://" to addresses without a scheme. */
const withScheme = (enteredUrl: string) =>
  /^\w+:\/\//.test(enteredUrl) ? enteredUrl : `https://${enteredUrl}`;

/**
 * Input of the link form. `AttachSheet` holds it, as the form is unmounted when another tab is
 * shown.
 */
interface Link {
  /** As typed, such as "velkor.test". */
  address: string;
  title: string;
}

/**
 * Keeps no state of its own: each edit passes a new `Link` to `onChange`, with the other field
 * copied. The button stays disabled until the address has a host.
 */
const LinkForm = ({ link, onChange, onChoose }: Props & { link: Link; onChange: (link: Link) => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { address, title } = link;
  const url = withScheme(address.trim());
  // A word without a dot would be a valid host, too.
  const host = address.includes('.') ? linkHost(url) : undefined;
  return (
    <View style={style.form}>
      <CustomInput
        label={st('editor_link_address')}
        value={address}
        onTextChanged={(text) => onChange({ ...link, address: text })}
        keyboardType="url"
        autoCapitalize="none"
        autoCorrect={false}
      />
      <CustomInput
        label={st('editor_field_title')}
        value={title}
        onTextChanged={(text) => onChange({ ...link, title: text })}
        maxLength={80}
      />
      <VButton
        type={VButtonType.primary}
        text={st('editor_link_attach')}
        disabled={!host}
        onPress={() =>
          onChoose('link', {
            id: url,
            name: title.trim() || (host ?? url),
            // Sends the title even if it is blank, unlike `name`, which then falls back to the
            // host.
            writeAttachment: () => writeAttachment.link({ url, title: title.trim() }),
          })
        }
      />
    </View>
  );
};

/** Preview of a selected attachment. */
interface Choice {
  chosen: Attachment;
  /**
   * Created together with `chosen`, so the preview needs no check of which kind was picked.
   */
  view: ReactNode;
}

/** Lets the user attach a bot, a dual investment, an activity or a link to a post. */
export default function AttachSheet({ onChoose, onDone }: Props & { onDone: () => void }) {
  const st = useStr();
  const style = useStyle(styles);
  // The component stays mounted during a preview, so going back shows the same tab again.
  const [kind, setKind] = useState<'bot' | 'dual' | 'activity' | 'link'>('bot');
  const [choice, setChoice] = useState<Choice>();
  // Stays while the user looks at another tab.
  const [link, setLink] = useState<Link>({ address: '', title: '' });
  /** Attaches the choice at once. Call `setChoice` instead to show a preview first. */
  const choose: Props['onChoose'] = (field, attachment) => {
    // The caller gets the attachment before it is told to close the sheet.
    onChoose(field, attachment);
    onDone();
  };
  // This early return must stay below all hooks, as React requires the same hooks in each render.
  if (choice)
    return (
      <SheetFrame
        isFixed
        title={st('editor_attach')}
        onClose={onDone}
        onBack={() => setChoice(undefined)}
        actions={[{ text: st('editor_attach_this'), onPress: () => choose('main', choice.chosen) }]}
      >
        {choice.view}
      </SheetFrame>
    );
  return (
    <SheetFrame isFixed title={st('editor_attach')} onClose={onDone}>
      <ChoicePills
        choices={[
          { key: 'bot', title: st('word_bots') },
          { key: 'dual', title: st('editor_attach_dual') },
          { key: 'activity', title: st('editor_attach_activities') },
          { key: 'link', title: st('word_link') },
        ]}
        chosen={kind}
        onChoose={setKind}
        style={style.pills}
      />
      {(kind === 'bot' || kind === 'dual') && <Text style={style.text}>{st('editor_attach_text')}</Text>}
      {kind === 'bot' && (
        <ChooseBot
          onChoose={(bot, name) =>
            setChoice({
              chosen: { id: bot.id, name, writeAttachment: () => writeAttachment.bot(bot) },
              view: <ChosenBot bot={bot} />,
            })
          }
        />
      )}
      {kind === 'dual' && (
        <ChooseDual
          onChoose={(chosen, name) => {
            // Automatic dual investments are bots. They have no preview, as their row already shows everything.
            if ('bot' in chosen)
              return choose('main', {
                id: chosen.bot.hm_order_id,
                name,
                // Only passed on here, not called: picking a bot doesn't yet make it readable for
                // others.
                writeAttachment: () => writeAttachment.dualBot(chosen.bot),
              });
            // `in` has ruled out the bot variant, so this is a single investment. It becomes the
            // main attachment only when the user confirms the preview.
            const { order } = chosen;
            return setChoice({
              chosen: {
                id: order.client_dual_id,
                name,
                // Unlike for bots, this sends no request, as the fields come from the order alone.
                writeAttachment: () => writeAttachment.dualOrder(order),
              },
              view: <ChosenDual order={order} />,
            });
          }}
        />
      )}
      {kind === 'activity' && (
        <ChooseActivity
          emptyState={st('future_no_data')}
          onChoose={({ title, ...activity }) =>
            choose('main', {
              id: activity.url,
              name: title,
              // `activity` is the picked item without its title, which serves only as the name.
              // For a `url` that starts with "https:", the post's fields say 'webview', and for
              // the name of a page 'app'.
              writeAttachment: () => writeAttachment.activity(activity),
            })
          }
        />
      )}
      {kind === 'link' && <LinkForm link={link} onChange={setLink} onChoose={choose} />}
    </SheetFrame>
  );
}

/**
 * The negative margin widens the row of pills by 16 on each side, beyond the other content of the
 * sheet.
 */
const styles = createStyles((t) => ({
  pills: { marginHorizontal: -16 },
  text: { paddingVertical: 8, ...font.label, color: t.secondary },
  form: { gap: 20, paddingTop: 20 },
}));
