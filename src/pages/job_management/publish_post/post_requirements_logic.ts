import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { PublishPostLogic } from "./publish_post_logic";

/** The second step of publishing; the first one holds the form and sends it. */
class PostRequirementsLogic implements Logic {
  page!: PageOf<"/job_management/publish_post_full">;
  private readonly first = find(PublishPostLogic);
  readonly form = this.first.form;

  readonly savePublishPost = () => this.first.savePublishPost.run(this.page.args);
}

export class PublishPostFullLogic extends PostRequirementsLogic {}
export class PublishPostPartLogic extends PostRequirementsLogic {}
