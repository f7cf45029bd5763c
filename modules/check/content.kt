package android.content

import android.net.Uri
import java.io.OutputStream

open class Context {
  val packageName = ""
  val packageManager = PackageManager()
  val contentResolver: ContentResolver? = ContentResolver()
  fun startService(service: Intent): Any? = null
  fun stopService(service: Intent) = true
  fun getSystemService(name: String): Any? = null

  companion object {
    const val POWER_SERVICE = ""
    const val NOTIFICATION_SERVICE = ""
  }
}

class Intent(context: Context, type: Class<*>) {
  fun putExtra(name: String, value: String?) = this
  fun getStringExtra(name: String): String? = null
}

class PackageManager {
  fun getLaunchIntentForPackage(name: String): Intent? = null
}

class ContentValues {
  fun put(name: String, value: String?) = Unit
  fun put(name: String, value: Long?) = Unit
}

class ContentResolver {
  fun insert(place: Uri, values: ContentValues?): Uri? = null
  fun delete(place: Uri, where: String?, values: Array<String>?) = 0
  fun openOutputStream(to: Uri): OutputStream? = null
}
