import type { Texts } from './joinTexts';
import { idsIn, moduleOf, targetOf } from './modules';

/**
 * Static and lazy imports, except for types and pages loaded by `lazyPage`, which load their own texts. Groups: path of a static
 * import, path of a lazy one, and the area or section whose texts are loaded with the latter.
 */
const imports =
  /^(?:import|export)\b(?! type\b)[^;'=(]*'([^']+)'|(?<!\blazyPage\(\s*\(\) => )\bimport\(\s*'([^']+)'\)(?:,\s*loadTexts\('([\w/]+)'\))?/gm;
/** A section is a folder or file that loads its own texts, such as a part of the home page. */
const sections = /\bloadTexts\('(\w+\/[\w/]+)'\)/g;
/** Texts are loaded in packs: "first" at the start, and one per area. All sections share one, as they need few of these texts. */
const sectionPack = 'sections';

const areaOf = (name: string) => name.split('/')[1] ?? '';

/** Layers below the areas. They may only use texts of the first pack. */
const belowAreas = new Set(['platform', 'network', 'base', 'component']);

/** Moves texts of sections from the packs of their areas into the shared one. */
export const cutSections = (packs: Record<string, Texts>, inSections: ReadonlySet<string>) => {
  const cut: Record<string, Texts> = {};
  for (const [pack, texts] of Object.entries(packs))
    for (const [id, text] of Object.entries(texts))
      (cut[inSections.has(id) ? sectionPack : pack] ??= {})[id] = text;
  return cut;
};

/**
 * Determines which text packs each area and section needs: its own, and those of views and sheets that it uses from others.
 *
 * - `sources`: file contents by path.
 * - `packOf`: pack by text id.
 * - `inSections` of the result: ids that belong into the shared pack of sections.
 */
export function textNeeds(sources: Record<string, string>, packOf: Map<string, string>) {
  const ids = new Set(packOf.keys());
  const problems: string[] = [];
  const modules = new Map<string, { imports: string[]; ids: string[] }>();
  for (const [file, source] of Object.entries(sources)) {
    const name = moduleOf(file);
    // Files such as x.ts and x.web.ts are the same module.
    const known = modules.get(name) ?? { imports: [], ids: [] };
    modules.set(name, known);
    for (const [, staticPath, lazyPath, section] of source.matchAll(imports)) {
      const target = targetOf(file, staticPath ?? lazyPath ?? '');
      // A component that is loaded together with its own texts needs none from here.
      if (!section || !`${target}/`.startsWith(`src/${section}/`)) known.imports.push(target);
    }
    for (const id of idsIn(source, ids)) {
      const pack = packOf.get(id);
      // The first pack is always loaded.
      if (!pack || pack === 'first') continue;
      if (!belowAreas.has(areaOf(name))) known.ids.push(id);
      // Without this import, the word isn't used as a text id.
      else if (source.includes("texts/translate'"))
        problems.push(
          `${file}: "${id}" is a text of src/${pack}: what all areas show stands in src/component`,
        );
    }
  }

  /** Text ids that an area or section can show, including those of the modules that it imports. */
  const idsOf = (place: string) => {
    const reached = new Set([...modules.keys()].filter((name) => `${name}/`.startsWith(`src/${place}/`)));
    const shown = new Set<string>();
    // The loop continues with modules that are added to the set.
    for (const name of reached) {
      const found = modules.get(name);
      for (const id of found?.ids ?? []) shown.add(id);
      // `src/app/areas.ts` imports all areas, but their pages load their own texts.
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
