import type { Texts } from './joinTexts';
import { idsIn, moduleOf, targetOf } from './modules';

/**
 * What a file names: other files that it imports, now or later, but not for their types alone. Pages that `lazyPage` loads
 * bring their own texts, and so do parts that come together with the `loadTexts` of their area or section.
 */
const imports =
  /^(?:import|export)\b(?! type\b)[^;'=(]*'([^']+)'|(?<!\blazyPage\(\s*\(\) => )\bimport\(\s*'([^']+)'\)(?:,\s*loadTexts\('([\w/]+)'\))?/gm;
/** A section of an area: a folder or a file that is drawn with no more than its own texts. */
const sections = /\bloadTexts\('(\w+\/[\w/]+)'\)/g;
/** The pack of what sections show: together they need few of the texts that their areas have. */
const sectionPack = 'sections';

const areaOf = (name: string) => name.split('/')[1] ?? '';

/** These stand below the areas, and can show the first texts only. */
const belowAreas = new Set(['platform', 'network', 'base', 'component']);

/** Moves what sections show from the packs of the areas into theirs. */
export const cutSections = (packs: Record<string, Texts>, inSections: ReadonlySet<string>) => {
  const cut: Record<string, Texts> = {};
  for (const [pack, texts] of Object.entries(packs))
    for (const [id, text] of Object.entries(texts))
      (cut[inSections.has(id) ? sectionPack : pack] ??= {})[id] = text;
  return cut;
};

/**
 * Which packs of texts the code of each area, and of each section that is loaded by itself, can show: its own, and those of
 * the views and sheets that it uses from others. `sources` are the app's files by path, `packOf` the pack of each text's id;
 * `inSections` are the ids that belong into the pack of the sections instead.
 */
export function textNeeds(sources: Record<string, string>, packOf: Map<string, string>) {
  const ids = new Set(packOf.keys());
  const problems: string[] = [];
  const modules = new Map<string, { imports: string[]; ids: string[] }>();
  for (const [file, source] of Object.entries(sources)) {
    const name = moduleOf(file);
    const known = modules.get(name) ?? { imports: [], ids: [] };
    modules.set(name, known);
    for (const [, now, later, section] of source.matchAll(imports)) {
      const target = targetOf(file, now ?? later ?? '');
      if (!section || !`${target}/`.startsWith(`src/${section}/`)) known.imports.push(target);
    }
    for (const id of idsIn(source, ids)) {
      const pack = packOf.get(id);
      if (!pack || pack === 'first') continue;
      if (!belowAreas.has(areaOf(name))) known.ids.push(id);
      else if (source.includes("texts/translate'"))
        problems.push(
          `${file}: "${id}" is a text of src/${pack}: what all areas show stands in src/component`,
        );
    }
  }

  const idsOf = (place: string) => {
    const reached = new Set([...modules.keys()].filter((name) => `${name}/`.startsWith(`src/${place}/`)));
    const shown = new Set<string>();
    for (const name of reached) {
      const found = modules.get(name);
      for (const id of found?.ids ?? []) shown.add(id);
      // The list of all areas leads to pages that are opened by name, and that bring their own texts.
      for (const target of found?.imports ?? []) if (!target.endsWith('/area')) reached.add(target);
    }
    return shown;
  };
  const areas = [...modules.keys()].map(areaOf).filter((area) => !belowAreas.has(area));
  const named = Object.values(sources).flatMap((source) =>
    Array.from(source.matchAll(sections), ([, section = '']) => section),
  );
  const places = [...new Set([...areas, ...named])].toSorted();
  const shownIn = new Map(places.map((place) => [place, idsOf(place)]));
  const inSections = new Set(named.flatMap((place) => [...(shownIn.get(place) ?? [])]));
  const packsFor = (shown: ReadonlySet<string>) => {
    const packs = [...shown].flatMap((id) => (inSections.has(id) ? sectionPack : (packOf.get(id) ?? [])));
    return [...new Set(packs)].toSorted();
  };
  const needs = Object.fromEntries([...shownIn].map(([place, shown]) => [place, packsFor(shown)]));
  return { needs, inSections, problems };
}
