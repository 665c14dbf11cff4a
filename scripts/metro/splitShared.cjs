const { createHash } = require('node:crypto');

// The bundler puts all code that several pages share into one file, which every visitor loads at start. This cuts it
// into files by who needs them, so that a page brings its own code and what it really shares.

/** Smaller files are joined with their likes: a request costs more than some code too much. */
const smallest = 12_000;

/** Which of its dependencies a module asks for with `import()` alone: `r(d[6])(d[5],d.paths)` is one of these. */
const lateIdsOf = (text, all) => {
  const indices = [...text.matchAll(/\((\w+)\[(\d+)\],\1\.paths/g)]
    .filter(([, map, index]) => !text.includes(`(${map}[${index}])`))
    .map(([, , index]) => Number(index));
  return new Set(indices.map((index) => all[index]));
};

/** A bundle's modules, with what stands before the first one. */
const parseBundle = (exports.parseBundle = (source) => {
  const start = source.search(/^__d\(/m);
  if (start < 0) return { head: source, modules: [] };
  const head = source.slice(0, start);
  const modules = source
    .slice(start)
    .split(/\n(?=__d\()/)
    .map((text) => {
      const [, id, dependencies] = /,(\d+),(\[[\d,]*\]|\{"0":[^]*?\})\);(?:\n[^]*)?$/.exec(text) ?? [];
      if (id === undefined) throw new Error(`A module of the bundle can't be read: ${text.slice(-200)}`);
      const parsed = JSON.parse(dependencies);
      const { paths = {}, ...rest } = parsed;
      const all = Object.values(Array.isArray(parsed) ? parsed : rest);
      const late = lateIdsOf(text, all);
      const ids = all.filter((needed) => !late.has(needed));
      return { id: Number(id), text, ids, late: [...late], all, paths, dependencies };
    });
  return { head, modules };
});

/** All shared modules that a list of ids leads to. */
const closureOf = (ids, shared) => {
  const found = new Set();
  const waiting = ids.filter((id) => shared.has(id));
  while (waiting.length) {
    const id = waiting.pop();
    if (found.has(id)) continue;
    found.add(id);
    waiting.push(...shared.get(id).ids.filter((next) => shared.has(next)));
  }
  return found;
};

const outside = (users, others) => [...others].filter((user) => !users.has(user)).length;

/** Joins the smallest group with the one with which the least is loaded in vain, until none is small. */
const joinSmall = (groups) => {
  const left = [...groups];
  while (left.length > 1) {
    left.sort((a, b) => a.size - b.size);
    const [small, ...others] = left;
    if (small.size >= smallest) break;
    const wasteOf = (other) =>
      other.size * outside(other.users, small.users) + small.size * outside(small.users, other.users);
    const best = others.reduce((found, other) => (wasteOf(other) < wasteOf(found) ? other : found));
    best.size += small.size;
    best.modules.push(...small.modules);
    for (const user of small.users) best.users.add(user);
    left.shift();
  }
  return left;
};

const groupByUsers = (shared, closures) => {
  const groups = new Map();
  for (const module of shared.values()) {
    const users = [...closures].filter(([, needed]) => needed.has(module.id)).map(([user]) => user);
    const key = users.join();
    const group = groups.get(key) ?? { users: new Set(users), modules: [], size: 0 };
    group.modules.push(module);
    group.size += module.text.length;
    groups.set(key, group);
  }
  return joinSmall(groups.values());
};

/**
 * Loads what a file needs before the file itself, which may run at once. Browsers answer a file's first loading with
 * its preloading, even with one that failed long ago: then the file is asked for once more.
 */
const loader = (needs) => `
(function(needs){var load,ready={},hint=function(path){var link=document.createElement('link');link.rel='preload';
link.as='script';link.href=path;document.head.appendChild(link)};
Object.defineProperty(globalThis,'__loadBundleAsync',{configurable:true,set:function(next){load=next},get:function(){
return load&&function(path){if(ready[path])return ready[path];var own=path[0]==='/';if(own&&needs[path])hint(path);
var done=Promise.all((needs[path]||[]).map(function(file){return load(file)})).then(function(){
return own?load(path).catch(function(){return load(path)}):undefined});ready[path]=done;done.catch(function(){delete ready[path]});return done}}})
})(${JSON.stringify(needs)});
`;

/** Shared code that a module opens late has no file of its own: it gets a name, by which the loader knows its needs. */
const withNames = ({ text, all, late, paths, dependencies }, shared) => {
  const added = late.filter((id) => shared.has(id)).map((id) => [id, `shared:${id}`]);
  if (!added.length) return text;
  const map = { ...all, paths: { ...paths, ...Object.fromEntries(added) } };
  const place = text.lastIndexOf(dependencies);
  return text.slice(0, place) + JSON.stringify(map) + text.slice(place + dependencies.length);
};

const hashOf = (text) => createHash('md5').update(text).digest('hex');

/** Browsers keep a file by its name: what stands in it now has to show there. */
const renamed = (file) => ({
  ...file,
  filename: file.filename.replace(/-\w+\.js$/, `-${hashOf(file.source)}.js`),
});

const urlOf = ({ filename }) => `/${filename}`;

/** The files of a web build, with the shared code cut up. */
exports.splitShared = (artifacts) => {
  const scripts = artifacts.filter(({ type }) => type === 'js');
  const named = (name) => scripts.find(({ filename }) => filename.includes(name));
  const common = named('/__common');
  const runtime = named('/__expo-metro-runtime');
  const entry = scripts.find((file) => !file.metadata.isAsync && file !== common && file !== runtime);
  const hasMaps = artifacts.some(({ type }) => type === 'map');
  if (!common || !runtime || !entry || hasMaps) return artifacts;

  const shared = new Map(parseBundle(common.source).modules.map((module) => [module.id, module]));
  const parsed = new Map(
    scripts
      .filter((file) => file === entry || file.metadata.isAsync)
      .map((file) => [file, parseBundle(file.source)]),
  );
  const closures = new Map(
    [...parsed]
      .filter(([file]) => file !== entry)
      .map(([file, { modules }]) => [
        urlOf(file),
        closureOf(
          modules.flatMap(({ ids }) => ids),
          shared,
        ),
      ]),
  );
  const all = [...shared.values(), ...[...parsed.values()].flatMap(({ modules }) => modules)];
  for (const id of all.flatMap(({ late }) => late))
    if (shared.has(id)) closures.set(`shared:${id}`, closureOf([id], shared));
  const sourceOf = ({ head, modules }) =>
    head + modules.map((module) => withNames(module, shared)).join('\n');

  const needs = {};
  const groups = groupByUsers(shared, closures).map(({ users, modules }) => {
    const text = modules
      .toSorted((a, b) => a.id - b.id)
      .map((module) => withNames(module, shared).replace(/\n\/\/# \w+=[^\n]*/g, ''))
      .join('\n');
    const filename = common.filename.replace(/__common-\w+/, `shared-${hashOf(text)}`);
    for (const user of users) (needs[user] ??= []).push(`/${filename}`);
    return {
      ...common,
      filename,
      source: text,
      metadata: { ...common.metadata, isAsync: true, requires: [] },
    };
  });

  const runtimeWithLoader = renamed({ ...runtime, source: runtime.source + loader(needs) });
  const withoutCommon = (file) => ({
    ...file,
    metadata: {
      ...file.metadata,
      requires: file.metadata.requires
        ?.filter((name) => name !== common.filename)
        .map((name) => (name === runtime.filename ? runtimeWithLoader.filename : name)),
    },
  });
  return [
    ...artifacts
      .filter((file) => file !== common)
      .map((file) => {
        if (file === runtime) return runtimeWithLoader;
        const content = parsed.get(file);
        return content ? withoutCommon({ ...file, source: sourceOf(content) }) : file;
      }),
    ...groups,
  ];
};
