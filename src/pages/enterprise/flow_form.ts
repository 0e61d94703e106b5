import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { jsonText, preferences } from "@/platform/storage/preferences";

type Fields = Record<string, unknown>;

const KEY = "flowFormsKey";
const owner = () => String(find(ProfileController).userInfo?.userId);

const DAY = 86_400_000;

/** Whether the storage has dropped a file that no record names: its address tells when it was stored. */
const isGone = (value: unknown) => Number(/\/(\d{13})-\w+\.\w+$/.exec(String(value))?.[1]) < Date.now() - DAY;

/** The forms that the signed-in user has begun, by their names; nobody finds another one's. */
function begun(): Record<string, Fields> {
  const stored = preferences.get(KEY, jsonText);
  return stored?.owner === owner() ? stored.forms : {};
}

/**
 * What is filled in on a page of a recruiter's road into a company. It begins with what the server knows, and outlives the
 * page, the app and the login until the server has taken it.
 */
export class FlowForm<T extends Fields> {
  values: T;

  /** What belongs to a company is named after it too, for whoever names another one. */
  constructor(
    private readonly name: string,
    known: T,
  ) {
    const kept = Object.entries(begun()[name] ?? {}).filter(([, value]) => !isGone(value));
    this.values = { ...known, ...Object.fromEntries(kept) };
    makeAutoObservable<this, "name">(this, { name: false, values: observableRef }, { autoBind: true });
  }

  change(values: Partial<T>) {
    this.values = { ...this.values, ...values };
    this.store({ ...begun(), [this.name]: this.values });
  }

  taken() {
    const { [this.name]: _, ...others } = begun();
    this.store(others);
  }

  private store(forms: Record<string, Fields>) {
    preferences.set(KEY, JSON.stringify({ owner: owner(), forms }));
  }
}
