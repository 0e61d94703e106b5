/**
 * Encrypted storage, for the login and personal data: AES-GCM in localStorage, with a key in IndexedDB that scripts can use but
 * not read. Decrypted once, by `open`, then read from memory.
 */
const KEYS = ["tokenKey", "userInfoKey", "sentCodeKey", "sightKey"] as const;
type ProtectedKey = (typeof KEYS)[number];

const values = new Map<ProtectedKey, string>();
let key: CryptoKey | null = null;
let writing: Promise<void> = Promise.resolve();

export const protectedStorage = {
  /** Without IndexedDB or crypto (tests, some private windows) the values stay in memory. */
  async open() {
    if (typeof indexedDB === "undefined" || !globalThis.crypto?.subtle) return;
    key = await ownKey().catch(() => null);
    const texts = await Promise.all(KEYS.map((name) => decrypt(name).catch(() => null)));
    for (const [at, text] of texts.entries()) if (text !== null) values.set(KEYS[at]!, text);
  },
  get: (name: ProtectedKey): string | null => values.get(name) ?? null,
  set(name: ProtectedKey, text: string) {
    values.set(name, text);
    write(name);
  },
  remove(name: ProtectedKey) {
    values.delete(name);
    write(name);
  },
};

/** Writes run one after the other, so that the last value wins. */
function write(name: ProtectedKey) {
  if (!key) return;
  if (!values.has(name)) localStorage.removeItem(name);
  writing = writing.then(() => encrypt(name)).catch(() => localStorage.removeItem(name));
}

async function encrypt(name: ProtectedKey) {
  const text = values.get(name);
  if (!key || text === undefined) return localStorage.removeItem(name);
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const sealed = await crypto.subtle.encrypt({ name: "AES-GCM", iv }, key, new TextEncoder().encode(text));
  // Unless it was removed meanwhile, by signing out.
  if (values.get(name) === text) localStorage.setItem(name, toBase64(iv) + toBase64(new Uint8Array(sealed)));
}

async function decrypt(name: ProtectedKey): Promise<string | null> {
  const stored = localStorage.getItem(name);
  if (!key || !stored) return null;
  const iv = fromBase64(stored.slice(0, 16));
  const opened = await crypto.subtle.decrypt({ name: "AES-GCM", iv }, key, fromBase64(stored.slice(16)));
  return new TextDecoder().decode(opened);
}

function toBase64(bytes: Uint8Array): string {
  let text = "";
  for (const byte of bytes) text += String.fromCharCode(byte);
  return btoa(text);
}

function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  const chars = atob(text);
  const bytes = new Uint8Array(chars.length);
  for (let at = 0; at < chars.length; at++) bytes[at] = chars.charCodeAt(at);
  return bytes;
}

async function ownKey(): Promise<CryptoKey> {
  const database = await settled<IDBDatabase>(indexedDB.open("protected", 1), (request) =>
    request.result.createObjectStore("keys"),
  );
  const known = await settled<CryptoKey | undefined>(database.transaction("keys").objectStore("keys").get("storage"));
  if (known) return known;
  const made = await crypto.subtle.generateKey({ name: "AES-GCM", length: 256 }, false, ["encrypt", "decrypt"]);
  await settled(database.transaction("keys", "readwrite").objectStore("keys").put(made, "storage"));
  return made;
}

export function settled<T>(request: IDBRequest, upgrade?: (request: IDBOpenDBRequest) => void): Promise<T> {
  return new Promise((resolve, reject) => {
    if (upgrade) (request as IDBOpenDBRequest).onupgradeneeded = () => upgrade(request as IDBOpenDBRequest);
    request.onsuccess = () => resolve(request.result as T);
    request.onerror = () => reject(request.error);
  });
}
