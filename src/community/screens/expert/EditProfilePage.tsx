/*
 * Loads the saved introduction for one language at a time and lays a local draft over it once the
 * user types. Publishing sends the new text together with the saved text the user has seen, so
 * that a change made elsewhere is detected instead of silently overwritten. The result is then
 * merged into whatever the draft has become during the request. Changing the language drops the
 * draft, after a confirmation if it holds changes.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { AppLangConfig } from '@/base/texts/AppLangConfig';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { expertLockKey } from '@/community/people/expert';
import { updateKolProfile, useKolProfile } from '@/community/people/profile';
import { confirmLeave, sendingWarning } from '@/community/views/confirmLeave';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ChoiceField } from '@/component/form/ChoiceField';
import { TextArea } from '@/component/form/TextArea';
import { TextCount } from '@/component/form/TextCount';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { showChoice } from '@/component/sheet/CheckItemSheet';

const maxTextLength = 500;

/**
 * Exists only from the first keystroke on. Without a draft, the page shows the saved text directly
 * and follows its updates.
 */
interface Draft {
  /**
   * Lets `publish` recognize, after its request, a draft that was begun in another language
   * meanwhile.
   */
  lang: string;
  text: string;
  /** The saved text when the user began to type. */
  baseText: string;
  /**
   * Publishing has failed, as another device has saved a different text since. The page shows that text below the draft, and the
   * user can replace it by publishing again.
   */
  hasConflict?: boolean;
}

/** Edits the expert's introduction in each language. */
export default function EditProfilePage() {
  const st = useStr();
  const style = useStyle(styles);
  const userId = useAccountInfoUserId() ?? '';
  const locale = useLocale();
  const [lang, setLang] = useState(locale);
  const { data: savedText, error, refetch } = useKolProfile(lang);
  const [draft, setDraft] = useState<Draft>();
  // Busy state is looked up by the expert's lock key rather than kept here, so the page needs no
  // sending flag of its own.
  const isBusy = useBusy(expertLockKey(userId));
  // Uses `??`, not `||`: a draft the user has emptied stays empty instead of falling back to the
  // saved text.
  const text = draft?.text ?? savedText ?? '';
  // Spaces at either end don't count, so "Hello " over a saved "Hello" is no change. It is also
  // false until the saved text has loaded, which keeps the publish button disabled.
  const isChanged = savedText !== undefined && text.trim() !== savedText.trim();
  const leaveWarning = isBusy ? sendingWarning() : undefined;
  useConfirmLeave(isChanged, leaveWarning);
  // Disappears by itself when the user edits the draft to match the other text, as nothing differs
  // then.
  const textFromElsewhere = isChanged && draft?.hasConflict ? savedText : '';

  const languages = AppLangConfig.getSupportLanguageItems();
  // The draft has to go along with the language: `text` prefers the draft, so the old language's
  // text would otherwise appear under the new one.
  const showLanguage = (newLang: string) => {
    setDraft(undefined);
    setLang(newLang);
  };
  const selectLanguage = (newLang: string) => {
    if (isChanged)
      confirmLeave(leaveWarning).subscribe((isConfirmed) => isConfirmed && showLanguage(newLang));
    else showLanguage(newLang);
  };
  const publish = async () => {
    // Without a draft there is nothing to send, and without the saved text there is nothing to
    // compare against.
    if (!draft || savedText === undefined) return;
    const content = text.trim();
    // The saved text that the user has seen. If another device has saved a different one since, the update is rejected.
    const displayedText = draft.hasConflict ? savedText : draft.baseText;
    // Example: the user starts from A and types C while another device saves B. The first attempt
    // sends A as the seen text and is rejected as outdated. The page then shows B, so the second
    // attempt sends B and C can replace it.
    const outcome = await updateKolProfile(userId, lang, displayedText, content);
    const isSaved = outcome.status === 'accepted';
    const isOutdated = outcome.status === 'rejected' && outcome.error instanceof OutdatedError;
    // After any other error, the draft stays as it is for another attempt.
    if (!isSaved && !isOutdated) return;
    // The user can type or change the language during the request, so this works on the latest
    // draft, not on the one captured at the press. Each keystroke creates a new object, so
    // identity tells whether the draft is still the one that was sent.
    setDraft((latest) => {
      const isSentDraft = latest === draft;
      if (isSaved && isSentDraft) return undefined;
      // The user has selected another language meanwhile.
      if (latest?.lang !== lang) return latest;
      // Keeps the typed text and only marks the conflict, so the next attempt compares against the
      // newly displayed text.
      if (isOutdated) return { ...latest, hasConflict: true };
      // The user has typed on meanwhile, and now edits the text that was just saved.
      return { ...latest, baseText: content, hasConflict: false };
    });
  };
  // The first keystroke stores the saved text of that moment as `baseText`. Later ones change only
  // `text`, so a refetch while typing can't shift the basis of the comparison.
  return (
    <AccountFormPage
      title={st('kol_profile')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('kol_profile_publish')}
          loading={isBusy}
          disabled={!isChanged}
          onPress={() => void publish()}
        />
      }
    >
      <ChoiceField
        label={st('kol_profile_language')}
        value={languages.find(({ key }) => key === lang)?.title ?? lang}
        onPress={() =>
          showChoice({
            title: st('kol_profile_language'),
            items: languages.map(({ key, title }) => ({ id: key, title })),
            chosen: lang,
            onChoose: selectLanguage,
          })
        }
      />
      {savedText === undefined ? (
        <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />
      ) : (
        <View>
          <TextArea
            label={st('kol_profile_text')}
            placeholder={st('kol_profile_hint')}
            maxLength={maxTextLength}
            value={text}
            onChange={(newText) =>
              setDraft((last) =>
                last ? { ...last, text: newText } : { lang, text: newText, baseText: savedText },
              )
            }
          />
          <TextCount text={text} maxLength={maxTextLength} />
          {textFromElsewhere !== '' && (
            <View style={style.elsewhere}>
              <Text style={style.caption}>{st('kol_profile_elsewhere')}</Text>
              <Text selectable style={style.text}>
                {textFromElsewhere}
              </Text>
            </View>
          )}
        </View>
      )}
    </AccountFormPage>
  );
}

const styles = createStyles((t) => ({
  elsewhere: { paddingTop: 16, gap: 4 },
  caption: { ...font.label, color: t.secondary },
  text: { ...font.body, color: t.accent },
}));
